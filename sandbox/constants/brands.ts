/**
 * English name, Chinese name and other names of each brand. Keep the order: the ids are counted, and the official-price
 * service begins with 10101.
 */
export const brands = `
Audemars Piguet|爱彼|AP
Balenciaga|巴黎世家|
Blancpain|宝珀|
Bottega Veneta|葆蝶家|BV
Breguet|宝玑|
Breitling|百年灵|
Burberry|博柏利|巴宝莉
Bvlgari|宝格丽|
Cartier|卡地亚|
Celine|思琳|
Chanel|香奈儿|小香
Chaumet|尚美巴黎|
Chloé|蔻依|
Chopard|萧邦|
Coach|蔻驰|
Dior|迪奥|
Fendi|芬迪|
Givenchy|纪梵希|
Goyard|戈雅|
Gucci|古驰|
Hermès|爱马仕|
Hublot|宇舶|
IWC|万国|
Jaeger-LeCoultre|积家|JLC
Loewe|罗意威|
Longines|浪琴|
Louis Vuitton|路易威登|LV
Mikimoto|御木本|
Miu Miu|缪缪|
Omega|欧米茄|
Panerai|沛纳海|
Patek Philippe|百达翡丽|PP
Piaget|伯爵|
Prada|普拉达|
Rolex|劳力士|
Saint Laurent|圣罗兰|YSL
TAG Heuer|泰格豪雅|
Tiffany & Co.|蒂芙尼|
Tudor|帝舵|
Vacheron Constantin|江诗丹顿|VC
Valentino|华伦天奴|
Van Cleef & Arpels|梵克雅宝|VCA
`
  .trim()
  .split('\n')
  .map((line, index) => {
    const [nameEn = '', nameCn = '', brandlAliasName = ''] = line.split('|')
    return { brandId: String(10081 + index), nameEn, nameCn, brandlAliasName }
  })
