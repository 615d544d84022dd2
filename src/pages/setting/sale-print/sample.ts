/** A sample for the part of a printed order between the logo and the footer. */
export const orderSample = '/static/images/print/order-sample.svg'
