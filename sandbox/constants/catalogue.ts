import type { Look } from '../pictures/goods-picture.ts'
import { brands } from './brands.ts'

/** Brand, model, category of the second level, look and selling price. */
const lines = `
Hermès|Kelly 28 金棕色 Togo 金扣|10009|belt-caramel-gold|118000
Chanel|Classic Flap 中号 黑色荔枝皮 金扣|10002|flap-black-gold|56800
Rolex|Datejust 36 绿盘 间金|10024|classic-green-gold|79800
Louis Vuitton|Speedy 25 老花|10009|boston-brown-gold|8900
Cartier|Love 手镯 18K黄金 17号|10031|bangle-white-gold|41500
Dior|Saddle 中号 藏蓝色|10002|saddle-blue-gold|16800
Omega|Seamaster 300 黑盘 精钢|10028|diver-black-steel|28600
Gucci|Marmont 相机包 粉色|10003|camera-pink-gold|6980
Van Cleef & Arpels|Alhambra 孔雀石 单花项链|10030|clover-green-gold|19800
Louis Vuitton|Neverfull MM 老花|10009|shopper-brown-gold|9600
Chanel|Classic Flap 小号 米白羊皮 银扣|10002|flap-white-steel|52000
Tiffany & Co.|六爪钻戒 1.01ct 铂金|10035|solitaire-white-steel|68000
Audemars Piguet|Royal Oak 41 蓝盘|10024|octagon-blue-steel|268000
Prada|Galleria 酒红色 Saffiano|10009|belt-burgundy-gold|9800
Cartier|Tank Must 大号 黑色表带|10026|square-black-steel|19600
Bottega Veneta|水桶包 橄榄绿|10004|bucket-olive-gold|8600
Mikimoto|Akoya 珍珠项链 8mm|10030|pearls-cream-steel|32800
Dior|Lady Dior 五格 黑色羊皮|10009|lady-black-steel|29800
Rolex|Submariner 绿盘 精钢|10028|diver-green-steel|109000
Saint Laurent|Loulou 中号 黑色 银扣|10002|flap-black-steel|11800
Hermès|Picotin 18 奶昔白|10004|bucket-cream-steel|26500
Van Cleef & Arpels|Alhambra 五花手链 黑玛瑙|10032|bracelet-black-gold|36800
Patek Philippe|Calatrava 39 玫瑰金|10024|dress-brown-rose|176000
Chanel|长款钱包 黑色鱼子酱|10007|wallet-black-gold|7200
Celine|Box 中号 红色|10002|saddle-red-gold|14200
Loewe|Puzzle 小号 焦糖色|10003|camera-caramel-gold|13600
Omega|Speedmaster 月球表 白盘|10027|chronograph-white-steel|43800
Goyard|Saint Louis PM 黑色|10009|shopper-black-gold|11900
Chaumet|Liens 满钻戒指 18K白金|10035|band-white-steel|15600
Gucci|Jackie 1961 绿色|10002|saddle-green-gold|12800
Hermès|Birkin 25 大象灰 银扣|10009|belt-grey-steel|168000
Rolex|Day-Date 40 香槟盘|10024|classic-cream-gold|238000
Louis Vuitton|Alma BB 樱桃红|10009|boston-red-gold|10800
Miu Miu|Matelassé 单肩包 粉色|10002|flap-pink-steel|10200
Bvlgari|Serpenti 耳环 红玉髓|10033|earrings-red-rose|22600
Fendi|Mon Tresor 水桶包 棕色|10004|bucket-brown-gold|7400
Vacheron Constantin|Overseas 白盘|10024|octagon-white-steel|189000
Valentino|铆钉单肩包 裸粉色|10002|camera-pink-rose|6600
Dior|Lady Dior 迷你 樱花粉|10009|lady-pink-gold|26800
Cartier|Ballon Bleu 36 精钢|10024|classic-white-steel|34500
Balenciaga|Hourglass 小号 黑色|10009|belt-black-steel|9200
Louis Vuitton|Zippy 长款钱包 老花|10007|wallet-brown-gold|4200
Hermès|Constance 18 天蓝色|10002|flap-sky-steel|86000
Tudor|Black Bay 58 蓝盘|10028|diver-blue-steel|21800
Van Cleef & Arpels|Alhambra 耳钉 白贝母|10033|earrings-white-gold|24500
Burberry|中号托特 格纹 驼色|10009|shopper-caramel-gold|5600
IWC|Portofino 40 棕色表带|10024|dress-caramel-steel|24800
Prada|尼龙相机包 黑色|10003|camera-black-steel|5900
Chanel|Vanity 盒子包 酒红色|10002|lady-burgundy-gold|31800
Cartier|Love 戒指 玫瑰金|10035|band-white-rose|11200
Breitling|Navitimer 43 黑盘|10027|chronograph-black-steel|42600
Givenchy|Antigona 小号 藏蓝色|10009|belt-blue-steel|7900
Jaeger-LeCoultre|Reverso 中号 棕色表带|10024|square-brown-steel|46800
Chloé|Marcie 中号 橄榄绿|10002|saddle-olive-gold|7600
Gucci|Ophidia 波士顿包 黑色|10009|boston-black-gold|8300
Tiffany & Co.|T1 手镯 18K玫瑰金|10031|bangle-white-rose|33800
Hermès|Kelly 长款钱包 橙色|10007|wallet-orange-steel|23800
Dior|Book Tote 中号 藏蓝色|10009|shopper-blue-steel|13900
Panerai|Luminor 方形纪念款 黑色表带|10024|square-black-gold|38600
Rolex|Daytona 白盘 间金|10027|chronograph-white-gold|156000
Coach|Willow 水桶包 天蓝色|10004|bucket-sky-steel|2600
Van Cleef & Arpels|Alhambra 单花项链 红玉髓|10030|clover-red-gold|18600
Longines|名匠 黑盘 精钢|10024|classic-black-steel|10800
Saint Laurent|Sac de Jour 焦糖色|10009|lady-caramel-gold|12600
`
  .trim()
  .split('\n')

export const catalogue = lines.map((line) => {
  const [brandName, model, categoryId, look, price] = line.split('|') as [string, string, string, Look, string]
  const brand = brands.find(({ nameEn }) => nameEn === brandName)!
  return { name: `${brand.nameCn} ${model}`, model, brandId: brand.brandId, categoryId, look, price: Number(price) }
})
