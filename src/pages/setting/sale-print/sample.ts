/** What a printed order says between the shop's logo and its last words. */
export const orderSample = '/static/images/print/order-sample.svg'
