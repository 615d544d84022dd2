// Written by tools/contract.ts
declare module 'operations/after-sale' {
import type {
  AfterSales,
  AfterSalesQuery,
  AfterSalesListItem,
  AfterSalesSummary,
  ChangedAfterSale,
  NewAfterSale,
} from '@/models/after-sale'
import type { ShipmentInfo } from '@/models/logistics'
import type { ChangeRecord } from '@/models/operate-log'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// Maps the path of an operation to two types: sent is what the caller hands over, answered is what
// comes back. The key is the path itself, so a changed letter makes it another operation. Where
// answered is unknown, the result can't be used without a check of its own, and a caller that
// needs the new state has to load it again. The list answers its summary fields beside those of
// the page, on the same object. SaveOrderShipmentInfo takes shipmentStatus 1 and nothing else, so
// it can report a shipment but not withdraw one.
export interface Operations {
'/api/AfterSales/GetAfterSalesList': { sent: Paging & AfterSalesQuery; answered: PageData<AfterSalesListItem> & AfterSalesSummary }
'/api/AfterSales/AddAfterSalesInfo': { sent: NewAfterSale; answered: unknown }
'/api/AfterSales/SaveAfterSalesInfo': { sent: ChangedAfterSale; answered: unknown }
'/api/AfterSales/GetAfterSalesDetail': { sent: WithId; answered: AfterSales }
'/api/AfterSales/GetOperatingRecord': { sent: Paging & WithId; answered: PageData<ChangeRecord> }
'/api/AfterSales/SaveOrderShipmentInfo': { sent: WithId & { shipmentStatus: 1; shipment: ShipmentInfo }; answered: unknown }
}
}
/**
 * The imports stand inside the braces for a reason: without an import or export at the top level,
 * the compiler takes each of these blocks as the declaration of a new module. A single import
 * above them would turn the file into a module and the blocks into additions to modules that must
 * already exist. As each block has a scope of its own, helper names such as Entry, Page or User
 * can be chosen without regard to the other blocks.
 */
declare module 'operations/allocation' {
import type {
  AllocatableGood,
  AllocationDetail,
  AllocationQuery,
  AllocationSide,
  BatchQuery,
  ExtractResult,
  NewAllocation,
  PeerAllocation,
  PeerMerchantItem,
  ReceivedGoods,
  StorageSetting,
  StoredSetting,
} from '@/models/allocation'
import type { GoodListQuery } from '@/models/good/list'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// AddAllocation and SaveFetchCode both answer a bare string, not an object. ExtractAllocation is
// sent the code and no id, as the receiver doesn't know the batch yet. A failed try is part of
// ExtractResult: in the sandbox a wrong code answers result 2, an expired one 5 and a success 1
// with the id, so the caller has to look at result before it goes on. StorageSetting is what is
// sent and StoredSetting what is read back; they are two types, so a loaded setting is not by
// itself fit for sending.
export interface Operations {
'/api/PeerAllocation/GetAllocationList': { sent: Paging & AllocationQuery; answered: PageData<PeerAllocation> }
'/api/PeerAllocation/AddAllocation': { sent: NewAllocation; answered: string }
'/api/PeerAllocation/SaveFetchCode': { sent: WithId; answered: string }
'/api/Product/GetAllocationProductList': { sent: Paging & GoodListQuery & { imgType: number }; answered: PageData<AllocatableGood> }
'/api/PeerAllocation/GetAllocationInfo': { sent: Paging & BatchQuery; answered: AllocationDetail }
'/api/PeerAllocation/DelAllocationById': { sent: WithId; answered: unknown }
'/api/PeerAllocation/ExtractAllocation': { sent: { code: string }; answered: ExtractResult }
'/api/PeerAllocation/SetStorage': { sent: StorageSetting; answered: unknown }
'/api/PeerAllocation/GetReceiveInfo': { sent: Paging & BatchQuery; answered: ReceivedGoods }
'/api/PeerAllocation/GetSetStorageInfo': { sent: WithId; answered: StoredSetting }
'/api/PeerAllocation/GetAllotMerchantList': { sent: Paging & { keyWords: string; type: AllocationSide; name?: string }; answered: PeerMerchantItem[] }
}
}
declare module 'operations/auth' {
import type { ApplyInRequest, RegisterRequest } from '@/models/registration'
import type { UserSession } from '@/models/user'
import { post } from '@/utils/request/operation'
// Both ways to log in answer no more than the reToken of a session. Picking it from UserSession
// keeps the two in step: if the field is renamed or gets another type there, this follows or fails
// to compile. The other fields of UserSession are not promised here.
type Entrance = Pick<UserSession, 'reToken'>
// The two logins differ in what they are sent, a password or a code sent to the phone, but answer
// the same type, so what follows a login need not know which one was used. The two applications
// answer unknown and hence give no session to go on with.
export interface Operations {
'/api/Login/Login': { sent: { userName: string; password: string }; answered: Entrance }
'/api/Login/MobileLogin': { sent: { mobile: string; verificationCode: string }; answered: Entrance }
'/api/ShopSettled/AddApplicationInfo': { sent: ApplyInRequest; answered: unknown }
'/api/ShopSettled/AddRecruitmentInfo': { sent: RegisterRequest; answered: unknown }
}
}
/**
 * Covers appraisals inside and outside the house, the organisations and purchasing channels they
 * refer to, and quality orders. Some paths begin with /Api and others with /api. As keys they are
 * different strings, so the case has to be copied as it stands;
 * /api/AppraisalOrganization/DelAppraisalOrganization, for one, is not a key and doesn't compile.
 */
declare module 'operations/authenticate' {
import type {
  AppraisalCounts,
  AppraisalListQuery,
  AppraisalListRow,
  AppraisalOrder,
  AppraisalStatistics,
  AppraisalTransferSetting,
  ChangedAppraisal,
  EntrySearch,
  NewAppraisal,
  Organization,
  PurchasingChannel,
  QualityCheck,
  QualityForm,
  QualityOrder,
  SavedOutProduct,
} from '@/models/authenticate'
import type { ChangeRecord } from '@/models/operate-log'
import type { ServiceCancellation } from '@/models/service-order'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// Adding an organisation or a channel takes the record without its id, changing it takes the
// record with it. AddPurchasingChannels answers a string, while AddAppraisalOrganization answers
// unknown, so a new organisation has to be found through the list. The statistics accept the query
// of the list with or without paging, so one object can serve both calls. In the dictionary answer
// both list and options may be missing, and the options sit one level down: a caller reads
// list?.[0]?.options and needs a fallback for undefined.
export interface Operations {
'/Api/AppraisalOrganization/GetAppraisalOrganizations': { sent: Paging & EntrySearch; answered: PageData<Organization> }
'/Api/AppraisalOrganization/AddAppraisalOrganization': { sent: Omit<Organization, 'id'>; answered: unknown }
'/Api/AppraisalOrganization/UpdAppraisalOrganization': { sent: Organization; answered: unknown }
'/Api/AppraisalOrganization/GetAppraisalOrganizationInfo': { sent: WithId; answered: Organization }
'/Api/AppraisalOrganization/DelAppraisalOrganization': { sent: WithId; answered: unknown }
'/Api/AppraisalStocktransfer/GetStocktransferSettings': { sent: object; answered: AppraisalTransferSetting }
'/Api/AppraisalStocktransfer/SaveStocktransferSettings': { sent: AppraisalTransferSetting; answered: unknown }
'/api/PurchasingChannels/GetPurchasingChannelsList': { sent: Paging & EntrySearch; answered: PageData<PurchasingChannel> }
'/api/PurchasingChannels/AddPurchasingChannels': { sent: Omit<PurchasingChannel, 'id'>; answered: string }
'/api/PurchasingChannels/GetPurchasingChannelsDetails': { sent: WithId; answered: PurchasingChannel }
'/api/PurchasingChannels/SavePurchasingChannels': { sent: PurchasingChannel; answered: unknown }
'/api/PurchasingChannels/DelPurchasingChannelsById': { sent: WithId; answered: unknown }
'/api/Appraisal/GetAppraisalList': { sent: Paging & AppraisalListQuery; answered: PageData<AppraisalListRow> & AppraisalCounts }
'/api/Appraisal/AddInteriorAppraisal': { sent: NewAppraisal; answered: unknown }
'/api/Appraisal/AddExternalAppraisal': { sent: NewAppraisal; answered: unknown }
'/api/Appraisal/SaveInteriorAppraisal': { sent: ChangedAppraisal; answered: unknown }
'/api/Appraisal/SaveExternalAppraisal': { sent: ChangedAppraisal; answered: unknown }
'/api/Appraisal/SaveOutProduct': { sent: SavedOutProduct; answered: unknown }
'/api/Appraisal/CancelAppraisal': { sent: ServiceCancellation; answered: unknown }
'/api/Appraisal/GetAppraisalDetails': { sent: WithId; answered: AppraisalOrder }
'/api/Appraisal/GetAppraisalStatistics': { sent: Partial<Paging> & AppraisalListQuery; answered: AppraisalStatistics }
'/api/Appraisal/GetOperationRecord': { sent: Paging & WithId; answered: PageData<ChangeRecord> }
'/api/TemplatePrint/PrintAppriseOuterProductImage': { sent: { printId: string; productId: string; orderId: string }; answered: { imageUrl: string } }
'/api/Dictionary/GetDictionatryList': { sent: { pageIndex: number; pageSize: number; select: { type: string; name: string } }; answered: { list?: { options?: QualityCheck[] }[] } }
'/api/QualityOrder/AddQualityOrder': { sent: QualityForm; answered: unknown }
'/api/QualityOrder/SaveQualityOrder': { sent: QualityForm; answered: unknown }
'/api/QualityOrder/GetQualityOrderDetail': { sent: WithId; answered: QualityOrder }
'/api/QualityOrder/GetQualityOrderLogs': { sent: WithId; answered: ({ title: string; time: string; operator?: string; content?: string })[] }
}
}
/**
 * Brings together the setting, the contacts, the merchant's own products and the search among
 * those of others. The last operation has a path that starts with /dictionary instead of /api, and
 * its import comes from the side services and not from the common request functions. Keep that
 * prefix as part of the key.
 */
declare module 'operations/b2b' {
import type {
  AnsweredLinkman,
  B2BImageQuery,
  B2BItem,
  B2BOwnProduct,
  B2BOwnQuery,
  B2BOwnStats,
  B2BProduct,
  B2BProductDetail,
  B2BRecommendation,
  B2BSearchQuery,
  B2BSetting,
  B2BShop,
  B2bDictionary,
  LinkmanInfo,
} from '@/models/b2b'
import { post, query } from '@/utils/request/operation'
import { b2bDictionary } from '@/utils/request/side-services'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// Uploading and taking off the shelf name a product by id and productShowCode together, so an id
// alone doesn't compile. Both operations wrap the products in a param array, even for a single
// one. Uploading adds peerPrice, whose type is looked up in B2BOwnProduct and therefore changes
// along with it.
interface Own extends WithId {
  productShowCode: string
}
// SaveSyncStatus sends two fields of the setting, not the whole that GetB2BSetting answers. The
// search by picture answers a page without total, so code shared with SearchProductList can't work
// out from a total whether more is to come. GetStats takes the two page fields instead of the full
// Paging. GetShopDetails expects shop_id with an underscore, unlike the id of its neighbours.
// AddUserVisitRecord accepts type 2 and no other number, which leaves detailType to tell visits
// apart.
export interface Operations {
'/api/MiniProgramSetting/GetB2BSetting': { sent: object; answered: B2BSetting }
'/api/MiniProgramSetting/SaveSyncStatus': { sent: Pick<B2BSetting, 'syncInformation' | 'defaultUpload'>; answered: unknown }
'/api/Linkman/DelLinkmanInfoById': { sent: WithId; answered: unknown }
'/api/Linkman/AddLinkmanInfo': { sent: LinkmanInfo; answered: unknown }
'/api/Linkman/SaveLinkmanInfo': { sent: WithId & LinkmanInfo; answered: unknown }
'/api/Linkman/GetLinkmanDetails': { sent: WithId; answered: AnsweredLinkman }
'/api/B2BProducts/GetList': { sent: Paging & B2BOwnQuery; answered: PageData<B2BOwnProduct> }
'/api/B2BProducts/BatchUpload': { sent: { param: (Own & { peerPrice: B2BOwnProduct['peerPrice'] })[] }; answered: unknown }
'/api/B2BProducts/OffShelf': { sent: { param: Own[] }; answered: unknown }
'/api/B2BProducts/GetStats': { sent: Pick<Paging, 'pageIndex' | 'pageSize'> & B2BOwnQuery; answered: B2BOwnStats }
'/api/B2BProducts/ImgSearchProductList': { sent: B2BImageQuery; answered: Omit<PageData<B2BItem>, 'total'> }
'/api/B2BProducts/SearchProductList': { sent: B2BSearchQuery; answered: PageData<B2BProduct> }
'/api/B2BProducts/GetShopDetails': { sent: { shop_id: string }; answered: B2BShop }
'/api/B2BProducts/GetProductdetails': { sent: WithId; answered: B2BProductDetail }
'/api/B2BProducts/GetSearchLogByType': { sent: { searchType: number }; answered: { keyWord: string }[] }
'/api/B2BProducts/DelUserSearchLog': { sent: { searchType: number }; answered: unknown }
'/api/B2BProducts/AddUserVisitRecord': { sent: { type: 2; productId: string; detailType: number }; answered: unknown }
'/api/B2BProducts/GetExposureList': { sent: Paging; answered: PageData<B2BRecommendation> }
'/dictionary/api/Product/getDictionaryList': { sent: object; answered: B2bDictionary }
}
}
declare module 'operations/chat' {
import type { ChatProfileForm, ChatUser } from '@/models/chat'
import { chat } from '@/utils/request/side-services'
// ModifyUser answers unknown, so whoever needs the profile as it is after a change calls
// GetUserInfo. There userId may be left out, but the object itself still has to be sent. Paths for
// the chat begin with /IM, and the module operations/im declares more under the same prefix;
// between them a path should stand once.
export interface Operations {
'/IM/api/User/ModifyUser': { sent: ChatProfileForm; answered: unknown }
'/IM/api/User/GetUserInfo': { sent: { userId?: string }; answered: ChatUser }
}
}
declare module 'operations/check-market' {
import type { MarketAnalysis, MarketShowcaseItem, MarketSku, MarketSkuArchive } from '@/models/check-market'
import { session } from '@/utils/request/session'
import { marketData } from '@/utils/request/side-services'
import type { PageData } from '@/utils/request/types'
// Says for whom a market question is asked. Operations add it to their own fields by intersection,
// so channel and merchantId lie at the top level of the body and not in an object of their own.
interface Merchant {
  /** The server's number for this app. */
  channel: 1
  merchantId: string
}
// Adds the user where the merchant isn't enough: for the search by picture, the search by keyword
// and the feedback. Since it extends Merchant, a value of this type also fits where just the
// merchant is asked for, as with the analyses.
interface User extends Merchant {
  userId: string
}
interface Photo {
  imgUrl: string
}
// A style is given by number and picture together. Both are required, so a caller who has a number
// but no picture can't ask for the analysis or for similar goods with this type.
interface Style extends Photo {
  skuNo: string
}
// Two ways to ask for the archive of a style. The picture is called imgUrl in the first and
// imageUrl in the second, so one can't be turned into the other by leaving fields out. isRecord
// belongs to the second form and can be nothing but false there. Code that gets a value of this
// type can tell the forms apart by testing for isRecord.
type ArchivedStyle = Style | { skuNo: string; imageUrl: string; isRecord: false }
// Used for the picture search and for similar goods. The first answers a bare array in spite of
// the paging it is sent, the second a page with its total.
interface Page {
  pageIndex: number
  pageSize: number
}
// Most lists here come as bare arrays, without a total. GetNewSearchMarketList takes a page size
// but no page index, so a longer list means asking for a bigger page. brandId is optional in the
// hot list and should be left out, not set to some number, when no brand is chosen. For the
// detail, ArchivedStyle and Merchant are joined by intersection, which spreads over the union:
// channel and merchantId are needed with either form.
export interface Operations {
'/market/api/SearchMarket/GetNewSearchMarketList': { sent: { pageSize: number }; answered: (MarketSku)[] }
'/market/api/SearchMarket/GetHotSearchMarketList': { sent: { rankType: number; brandId?: number; pageSize: number }; answered: (MarketSku)[] }
'/market/api/SearchMarket/GetHotSkuKeywords': { sent: object; answered: ({ skuName: string })[] }
'/market/api/SearchMarket/GetSkuListByImg': { sent: Photo & Page & User; answered: (MarketSku)[] }
'/market/api/SearchMarket/AddSearchSkuFeedback': { sent: Photo & User; answered: unknown }
'/market/api/SearchMarket/GetSkuListByKeyword': { sent: { keyword: string } & User; answered: (MarketSku)[] }
'/market/api/SearchMarket/GetSearchMarketAnalyses': { sent: Style & Merchant; answered: MarketAnalysis }
'/market/api/SearchMarket/GetSearchMarketSkuDetail': { sent: ArchivedStyle & Merchant; answered: MarketSkuArchive }
'/market/api/SearchMarket/GetSearchMarketB2BSimilar': { sent: Style & Page & Merchant; answered: PageData<MarketShowcaseItem> }
}
}
/**
 * Unlike most modules here, this one has both kinds of operations side by side: those that read
 * have GET at the front of their key, those that record or delete something have the path alone.
 * The verb is part of the key, separated by one space, so looking up the bare path of a GET
 * operation fails to compile.
 */
declare module 'operations/check-price' {
import type {
  LeaderboardRow,
  OfficialFeedback,
  OfficialFeedbackType,
  OfficialProduct,
  OfficialPurchase,
  OfficialResultRow,
  OfficialUploadRecord,
  OfficialViewItem,
  RankBrandGroup,
} from '@/models/check-price'
import type { OfficialBrands } from '@/models/good/sku'
import { officialPrice } from '@/utils/request/side-services'
interface Paged {
  pageIndex: number
  pageSize: number
  userId: string
}
interface Ranked {
  category: number
  brandId?: number
}
// What a GET operation is sent is typed as names with string values, fit for a query string. A
// number has to be turned into text first: page 2 goes out as '2'. The compiler knows no parameter
// names here, so a misspelled or forgotten one shows up at run time at the earliest. Operations
// without GET have typed bodies, and there category stays a number. OnSaleTotal answers the number
// itself, and FeedbackType answers two lists of the same type, to be told apart by their names.
export interface Operations {
'GET /price/api/Product/BrandList': { sent: Record<string, string>; answered: OfficialBrands }
'GET /price/api/Product/ProductByImage': { sent: Record<string, string>; answered: (OfficialResultRow)[] }
'GET /price/api/Product/ProductByKeyword': { sent: Record<string, string>; answered: (OfficialResultRow)[] }
'GET /price/api/Product/ProductDetail': { sent: Record<string, string>; answered: OfficialProduct }
'GET /price/api/Product/FeedbackType': { sent: Record<string, string>; answered: { resultList: OfficialFeedbackType[]; detailList: OfficialFeedbackType[] } }
'/price/api/Product/DocumentingFeedback': { sent: OfficialFeedback; answered: unknown }
'/price/api/Product/AddPurchaseRecord': { sent: OfficialPurchase; answered: unknown }
'GET /price/api/Product/SearchKeywordRecord': { sent: Record<string, string>; answered: (string)[] }
'/price/api/Product/DeleteKeywordRecord': { sent: { userId: string }; answered: unknown }
'GET /price/api/Product/OnSaleTotal': { sent: Record<string, string>; answered: number }
'GET /price/api/Leaderboard/HotLeaderboardList': { sent: Record<string, string>; answered: (LeaderboardRow)[] }
'GET /price/api/Leaderboard/NewPublicCommodity': { sent: Record<string, string>; answered: (LeaderboardRow)[] }
'GET /price/api/Leaderboard/PriceIncreaseLeaderboardList': { sent: Record<string, string>; answered: (LeaderboardRow)[] }
'GET /price/api/Home/RankBrandList': { sent: Record<string, string>; answered: (RankBrandGroup)[] }
'GET /price/api/Home/HistoryUploadList': { sent: Record<string, string>; answered: (OfficialUploadRecord)[] }
'/price/api/Home/DeleteHistoryUpload': { sent: { category: number }; answered: unknown }
'GET /price/api/Home/HistoryViewList': { sent: Record<string, string>; answered: (OfficialViewItem)[] }
}
}
declare module 'operations/common' {
import type { AppVersion } from '@/models/app-version'
import type { Brand } from '@/models/brand'
import type { Region, ServerOption, SystemConfig } from '@/models/dictionary'
import type { HelpCenterItem, HomeBanner } from '@/models/home'
import type { LetteredList } from '@/models/lettered-list'
import type { UploadToken } from '@/models/upload'
import { get, list, post } from '@/utils/request/operation'
import type { UploadProgress } from '@/utils/request/upload'
// GetQNToken is the one operation here with GET in its key, and so takes string values. In the
// answers of GetCategorySelect and GetAppVersionList the lists may be missing, which is not the
// same as empty: reading length without a fallback would throw. GetShareQRCode demands is_hyaline
// with the value 1, so it can't be left out as a default. DelUserSearchLog is declared in
// operations/organisation too; the two entries have to stay alike, for the reason given at
// Declared.
export interface Operations {
'/api/Open/SendMsg': { sent: { mobile: string; areaCode: string; type: number }; answered: unknown }
'/api/Region/GetRegionList': { sent: object; answered: Region[] }
'/api/Sys/GetSysConfigInfo': { sent: object; answered: SystemConfig }
'/api/UserSearchLog/GetSearchLogByType': { sent: { dataSize: number; logType: number }; answered: ({ keyWord: string })[] }
'/api/UserSearchLog/DelUserSearchLog': { sent: { logType: number }; answered: unknown }
'/api/Common/GetBrandIndexList': { sent: { name: string }; answered: LetteredList<Brand> }
'/api/Common/GetCategorySelect': { sent: object; answered: { list?: ServerOption[]; common?: ServerOption[] } }
'/api/Banner/GetHomeBannerList': { sent: object; answered: (HomeBanner)[] }
'/api/Banner/GetHelpCenterList': { sent: object; answered: (HelpCenterItem)[] }
'/api/Common/GetMaterialList': { sent: object; answered: ({ materialId: string; name: string })[] }
'/api/Shop/GetShareQRCode': { sent: { width: number; is_hyaline: 1 }; answered: { postersUrl: string } }
'GET /api/Open/GetQNToken': { sent: Record<string, string>; answered: UploadToken }
'/api/Open/GetAppVersionList': { sent: { pageIndex: number; pageSize: number }; answered: { list?: AppVersion[] } }
}
}
declare module 'operations/customer-operate' {
import type {
  CustomerPoints,
  CustomerWallet,
  NewOtherConsumption,
  NewPointsAdjustment,
  NewWalletAdjustment,
  OtherConsumption,
  PointsAdjustment,
  PointsEntry,
  WalletAdjustment,
  WalletEntry,
} from '@/models/customer/ledger'
import type { CustomersGrade } from '@/models/customer/level'
import type { ChangeRecord } from '@/models/operate-log'
import type { PointRule, PointRuleNew, SavedPointRule, SavedPointRuleNew } from '@/models/points'
import { orUnset, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// Here the ledger operations name the customer by customerId, while WithId stands for a grade or a
// single adjustment. With two different names, the id of a customer can't slip in where that of an
// adjustment is meant, nor the other way round.
interface OfCustomer {
  customerId: string
}
// customerCount is left out when a grade is added or saved, so it can be read in the list but not
// set. GetGradeDetails leaves out the id as well: a caller who asks for id '7' has to keep it and
// put it back before saving. The valid days change their type on the way: 365 is answered as a
// number and has to be sent back as '365'. The points rule exists in two forms, with and without
// New, each with its own types for reading and saving; an answer of one doesn't belong in the save
// of the other.
export interface Operations {
'/api/CustomersGrade/AddGradeInfo': { sent: Omit<CustomersGrade, 'id' | 'customerCount'>; answered: unknown }
'/api/CustomersGrade/SaveGradeInfo': { sent: Omit<CustomersGrade, 'customerCount'>; answered: unknown }
'/api/CustomersGrade/DelGradeById': { sent: WithId; answered: unknown }
'/api/CustomersGrade/GetGradeDetails': { sent: WithId; answered: Omit<CustomersGrade, 'id' | 'customerCount'> }
'/api/CustomersGrade/GetGradeLog': { sent: Paging & Partial<WithId>; answered: PageData<ChangeRecord> }
'/api/CustomersGrade/GetGradeList': { sent: Paging; answered: PageData<CustomersGrade> }
'/api/CustomersGrade/GetGradeValidDays': { sent: object; answered: { validDays: number } }
'/api/CustomersGrade/SaveGradeValidDays': { sent: { validDays: string }; answered: unknown }
'/api/CustomerPoints/GetPointsRuleDetails': { sent: object; answered: PointRule }
'/api/CustomerPoints/GetPointsLog': { sent: Paging; answered: PageData<ChangeRecord> }
'/api/CustomerPoints/SavePointsRuleDetails': { sent: SavedPointRule; answered: unknown }
'/api/CustomerPoints/GetPointsDetailsNew': { sent: Paging & OfCustomer; answered: PageData<PointsEntry> & CustomerPoints }
'/api/CustomerPoints/AddPointsDetailedNew': { sent: NewPointsAdjustment; answered: unknown }
'/api/CustomerPoints/GetAdjustPointsDetails': { sent: WithId; answered: PointsAdjustment }
'/api/CustomerPoints/UpdatePointRuleNew': { sent: SavedPointRuleNew; answered: unknown }
'/api/CustomerPoints/GetPointRuleDetailsNew': { sent: object; answered: PointRuleNew }
'/api/CustomerPoints/RevokePoints': { sent: WithId; answered: unknown }
'/api/CustomerWallet/GetWalletDetails': { sent: Paging & OfCustomer; answered: PageData<WalletEntry> }
'/api/CustomerWallet/AddAdjustWalletInfo': { sent: NewWalletAdjustment; answered: unknown }
'/api/CustomerWallet/GetBalance': { sent: OfCustomer; answered: CustomerWallet }
'/api/CustomerWallet/GetAdjustWalletDetails': { sent: WithId; answered: WalletAdjustment }
'/api/OtherConsumption/GetOtherConsumptionList': { sent: Paging & OfCustomer; answered: PageData<OtherConsumption> }
'/api/OtherConsumption/AddOtherConsumptionInfo': { sent: NewOtherConsumption; answered: unknown }
'/api/OtherConsumption/GetOtherConsumptionLog': { sent: Paging & OfCustomer; answered: PageData<ChangeRecord> }
}
}
/**
 * Tags, follow-up types and sources follow one pattern of five operations: list, add, save, delete
 * and details. Adding answers a string, saving and deleting answer unknown, and the details come
 * without the id that was asked for. The spelling of the paths is uneven, for example
 * GetTagnfoDetails and DeleFollowById. They are keys, so straightening them would change which
 * operation is named.
 */
declare module 'operations/customer' {
import type { CustomerQuestion } from '@/models/customer/list'
import type { ConsignRecord, ConsumeRecord, ConsumeStat } from '@/models/customer/business'
import type {
  CustomerAnalysisSetting,
  CustomerBaseInfo,
  CustomerCard,
  CustomerEditView,
  CustomerFieldConfig,
  CustomerFieldSetting,
  CustomerFollow,
  CustomerFollowSummary,
  CustomerFollowType,
  CustomerListRow,
  CustomerListSummary,
  CustomerOperateEntry,
  CustomerPortrait,
  CustomerPreference,
  CustomerSearch,
  CustomerRow,
  CustomerSource,
  SentCustomer,
  CustomerTag,
  NewCustomer,
  SavedFollow,
  BuyerRow,
} from '@/models/customer/record'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// A page of rows with a second, optional list of the same kind of row. Keep the two apart when
// paging: total belongs to the page, and common may be missing from any answer, so it needs a
// fallback before it is looped over.
type Choice<Row> = PageData<Row> & { common?: Row[] }
// Builds the filter of a list from the type of its rows: the id goes, the name becomes optional,
// and other fields stay as the entry declares them. Searched<CustomerTag, 'customerTagName'> thus
// accepts a search without a name, but still asks for the remaining required fields of a tag.
// Since Name must be a key of Entry, a misspelled field name fails to compile instead of adding a
// new one.
type Searched<Entry extends WithId, Name extends keyof Entry> = Omit<Entry, 'id' | Name> & Partial<Pick<Entry, Name>>
// Some bodies are arrays without an object around them, as in SaveConfigInfoById and
// SaveAnalyseinfo; wrapping them would not match the type. GetCommonCustomers searches by
// keyWords, so the name is taken out of CustomerSearch and can't be passed on from the other two
// pickers. GetCustomerNameByIds answers rows with account and mobile, both optional and without an
// id, so a row by itself doesn't tell whose it is. A follow-up is added and saved with the same
// type, and it is the path that decides which of the two happens.
export interface Operations {
'/api/CustomerTag/GetTagList': { sent: Paging & Searched<CustomerTag, 'customerTagName'>; answered: PageData<CustomerTag> }
'/api/CustomerTag/AddTaginfo': { sent: Omit<CustomerTag, 'id'>; answered: string }
'/api/CustomerTag/SaveTaginfo': { sent: CustomerTag; answered: unknown }
'/api/CustomerTag/DelTaginfoById': { sent: WithId; answered: unknown }
'/api/CustomerTag/GetTagnfoDetails': { sent: WithId; answered: Omit<CustomerTag, 'id'> }
'/api/CustomerFollowType/GetFollowTypeList': { sent: Paging & Searched<CustomerFollowType, 'followTypeName'>; answered: PageData<CustomerFollowType> }
'/api/CustomerFollowType/AddFollowTypeinfo': { sent: Omit<CustomerFollowType, 'id'>; answered: string }
'/api/CustomerFollowType/SaveFollowTypeinfo': { sent: CustomerFollowType; answered: unknown }
'/api/CustomerFollowType/DelFollowTypeById': { sent: WithId; answered: unknown }
'/api/CustomerFollowType/GetFollowTypeinfoDetails': { sent: WithId; answered: Omit<CustomerFollowType, 'id'> }
'/api/CustomerSource/GetSourceList': { sent: Paging & Searched<CustomerSource, 'customerSourceName'>; answered: PageData<CustomerSource> }
'/api/CustomerSource/AddSourceinfo': { sent: Omit<CustomerSource, 'id'>; answered: string }
'/api/CustomerSource/SaveSourceinfo': { sent: CustomerSource; answered: unknown }
'/api/CustomerSource/DelSourceinfoById': { sent: WithId; answered: unknown }
'/api/CustomerSource/GetSourceDetails': { sent: WithId; answered: Omit<CustomerSource, 'id'> }
'/api/CustomerAnalyse/FindAnalyse': { sent: object; answered: (CustomerAnalysisSetting)[] }
'/api/CustomerAnalyse/SaveAnalyseinfo': { sent: Omit<CustomerAnalysisSetting, 'analyseType'>[]; answered: unknown }
'/api/Merchant/GetConfigListById': { sent: object; answered: (CustomerFieldSetting)[] }
'/api/Merchant/SaveConfigInfoById': { sent: { id: string; sort: number }[]; answered: unknown }
'/api/Merchant/GetCheckedConfigList': { sent: object; answered: (CustomerFieldConfig)[] }
'/api/Customers/GetCustomersListById': { sent: Paging & CustomerQuestion; answered: PageData<CustomerListRow> }
'/api/Customers/GetCustomersDataSummary': { sent: Partial<Paging> & CustomerQuestion; answered: CustomerListSummary }
'/api/Customers/AddCustomerInfo': { sent: SentCustomer; answered: NewCustomer }
'/api/Customers/SaveCustomerInfo': { sent: SentCustomer; answered: unknown }
'/api/Customers/GetCustomerInfo': { sent: WithId; answered: CustomerEditView }
'/api/Customers/GetCustomerBase': { sent: WithId; answered: CustomerBaseInfo }
'/api/Customers/GetCustomerDetails': { sent: WithId; answered: CustomerCard }
'/api/Customers/GetCustomerLikeness': { sent: WithId; answered: CustomerPortrait }
'/api/Customers/GetConsumePreference': { sent: WithId; answered: CustomerPreference }
'/api/Customers/GetConsignPreference': { sent: WithId; answered: CustomerPreference }
'/api/Customers/GetOperatingRecord': { sent: WithId; answered: (CustomerOperateEntry)[] }
'/api/Customers/SaveCustomersStatusInfo': { sent: WithId & { customerStatus: 1 | 2 }; answered: unknown }
'/api/Customers/DelCustomersinfoById': { sent: WithId; answered: unknown }
'/api/Customers/AddCustomerTag': { sent: WithId & { tagIds: string[] }; answered: unknown }
'/api/Customers/AddCustomerAssist': { sent: WithId & { assistIds: string[] }; answered: unknown }
'/api/Customers/GetCustomersChoiceList': { sent: Paging & CustomerSearch; answered: Choice<CustomerRow> }
'/api/Customers/GetCustomersSelectList': { sent: Paging & CustomerSearch; answered: Choice<CustomerRow> }
'/api/Customers/GetCustomerNameByIds': { sent: { ids: string[] }; answered: ({ account?: string; mobile?: string })[] }
'/api/Customers/GetConsumeStats': { sent: WithId & { type: 1 | 2 }; answered: { records?: ConsumeStat[] } }
'/api/OrderStats/GetConsumeRecords': { sent: Paging & WithId; answered: PageData<ConsumeRecord> }
'/api/ProductStats/GetConsignRecords': { sent: Paging & WithId; answered: PageData<ConsignRecord> }
'/api/Customers/GetCommonCustomers': { sent: Paging & Omit<CustomerSearch, 'name'> & { keyWords?: string }; answered: Choice<BuyerRow> }
'/api/CustomerFollow/GetCustomerFollowList': { sent: WithId; answered: CustomerFollowSummary }
'/api/CustomerFollow/GetFollowIdDetails': { sent: WithId; answered: CustomerFollow }
'/api/CustomerFollow/SaveCustomerFollowinfo': { sent: SavedFollow; answered: unknown }
'/api/CustomerFollow/AddCustomerFollowinfo': { sent: SavedFollow; answered: unknown }
'/api/CustomerFollow/DeleFollowById': { sent: WithId; answered: unknown }
}
}
declare module 'operations/daily-ie' {
import type {
  DailyExpense,
  DailyExpenseDay,
  DailyExpenseForm,
  DailyExpenseQuery,
  DailyExpenseSummary,
  DailyExpenseType,
  ExpenseTypeQuery,
} from '@/models/finance'
import type { ChangeHistory } from '@/models/operate-log'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// GetExpenseList pages by DailyExpenseDay and not by single expense, so its rows are not what
// GetExpenseDetails answers. Its totals come along on the same object and need no second call.
// Adding and saving an expense share DailyExpenseForm, so the compiler can't tell a new entry from
// a changed one; for the types it can, as AddExpenseTypeInfo refuses the id. The record of changes
// is asked for by id alone, without paging.
export interface Operations {
'/api/DailyExpenseType/GetExpenseTypeList': { sent: Paging & ExpenseTypeQuery; answered: PageData<DailyExpenseType> }
'/api/DailyExpenseType/GetExpenseTypeDetails': { sent: WithId; answered: Omit<DailyExpenseType, 'id'> }
'/api/DailyExpenseType/DelExpenseTypeInfo': { sent: WithId; answered: unknown }
'/api/DailyExpenseType/AddExpenseTypeInfo': { sent: Omit<DailyExpenseType, 'id'>; answered: unknown }
'/api/DailyExpenseType/SaveExpenseTypeInfo': { sent: DailyExpenseType; answered: unknown }
'/api/DailyExpense/GetExpenseList': { sent: Paging & DailyExpenseQuery; answered: PageData<DailyExpenseDay> & DailyExpenseSummary }
'/api/DailyExpense/AddExpenseInfo': { sent: DailyExpenseForm; answered: unknown }
'/api/DailyExpense/SaveExpenseInfo': { sent: DailyExpenseForm; answered: unknown }
'/api/DailyExpense/GetExpenseDetails': { sent: WithId; answered: DailyExpense }
'/api/DailyExpense/DelExpenseInfo': { sent: WithId; answered: unknown }
'/api/DailyExpense/GetOperatingRecord': { sent: WithId; answered: ChangeHistory }
}
}
declare module 'operations/fen' {
import type { lineOfFen } from '@/models/order/lines'
import type { OrderCustomer } from '@/models/order/record'
import type { FenAdRegInfo } from '@/models/fen'
import { post } from '@/utils/request/operation'
// GetFenIsAdReged can answer null, an object without isReged, or one with it; testing
// answer?.isReged === true covers the three. The product rows have whatever type lineOfFen accepts
// as its first argument, so they can be passed to it unchanged. It also means that a new parameter
// type in lineOfFen changes this contract without an edit here. The import is for types alone and
// pulls in no code.
export interface Operations {
'/api/Shop/AddFenAdRegInfo': { sent: FenAdRegInfo; answered: unknown }
'/api/Shop/GetFenIsAdReged': { sent: object; answered: { isReged?: boolean } | null }
'/api/Fen/GetFenProductInfos': { sent: { productCodes: string[]; customerCode: string }; answered: { customer?: OrderCustomer; fenProductInfos?: Parameters<typeof lineOfFen>[0][] } }
}
}
/**
 * Deals with collecting money by QR code and with changing a collection that is already there. The
 * vnxBusType goes along with each of the three operations.
 */
declare module 'operations/gathering' {
import type { ReceivablesInfo, VnxBusType } from '@/models/collection'
import type { CollectionQrCode } from '@/models/payment-code'
import { list, post } from '@/utils/request/operation'
// notIncVnxRecAccountNos is required, so an empty array has to be sent when there is nothing to
// list. CloseQrOrder goes by settlementAccountCode and vnxRecAccountNo, not by vnxOrderCode, so
// whoever shows a code has to keep those two in order to close it later. The body of
// ModifyReceivablesInfo joins four picked fields with the ones spelled out below.
export interface Operations {
'/api/ReceivableManage/GetColQrCodeUrls': { sent: { vnxBusType: VnxBusType; vnxOrderCode: string; notIncVnxRecAccountNos: string[] }; answered: (CollectionQrCode)[] }
'/api/ReceivableManage/CloseQrOrder': { sent: { vnxBusType: VnxBusType; settlementAccountCode: string; vnxRecAccountNo: string }; answered: unknown }
'/api/Receivables/ModifyReceivablesInfo': { sent: Pick<ReceivablesInfo, 'id' | 'accounts' | 'imgList' | 'walletAmount'> & {
        /**
         * Lies at the top level beside the picked accounts and walletAmount and is required. The
         * type knows no link between the three figures, so a caller who changes one has to see to
         * the others.
         */
        totalCollectionAmount: number
        orderShowCode?: string
        showCode?: string
        /**
         * Required along with customerCode, while the two show codes above may be left out. An
         * order known by its show code alone is therefore not enough for this call.
         */
        orderCode: string
        customerCode: string
        vnxBusType: VnxBusType
      }; answered: unknown }
}
}
/**
 * Holds what concerns a single good, the lists of goods, and their tags, accessories and cost
 * types. GetProductDataList also stands in operations/inventory with the same types, and the two
 * entries have to be changed together. NewGood is exported because code outside works with the
 * answer to a stock-in; the other helpers here serve the operations below.
 */
declare module 'operations/good' {
import type { GivenCollection } from '@/models/collection'
import type {
  GoodHistoryStats,
  GoodListItem,
  GoodListQuery,
  GoodListSummary,
  GoodOverdueStats,
  GoodStockCostStats,
  GoodStocksStats,
  PricedGood,
} from '@/models/good/list'
import type { PriceChange } from '@/models/good/price'
import type {
  AnsweredBase,
  AnsweredForm,
  BusinessRecord,
  ComprehensiveCost,
  FormConfig,
  GoodRecord,
  LoadedGood,
  Media,
  OperationRecord,
  ProductDetails,
  Provider,
  RecognisedGood,
} from '@/models/good/record'
import type {
  MovableGood,
  ProductTag,
  ProductTagGroup,
  TagGood,
  TagGoodsMoveRecord,
  TagGoodsQuery,
  TagMoveQuery,
  TagMoveType,
  TagOperationRecord,
} from '@/models/good/tag'
import type { RecycledGood } from '@/models/good/states'
import type { OtherCost, OtherCostForm } from '@/models/good/other-cost'
import type { OverdueSetting } from '@/models/good/overdue'
import type { ScannedGood } from '@/models/good/scanned-good'
import type { SkuDetail, SkuRow, SpuRow } from '@/models/good/sku'
import type { ChangeRecord } from '@/models/operate-log'
import type { Named } from '@/models/named'
import type { SourceItem } from '@/models/source-item'
import { list, orUnset, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// Shared by the types of other costs and by the accessories, which both consist of a name and a
// status. Adding takes it without the id. Adding a cost type answers the new id, adding an
// accessory answers unknown, so a new accessory has to be looked up in the list before it can be
// used.
interface Entry extends WithId {
  name: string
  status: number
}
// For reading about one good: its base, its details, its two records and its comprehensive cost.
// richScan can be 1 or absent; sending 0 or false for no doesn't compile, so the field has to be
// left out.
interface Viewed extends WithId {
  richScan?: 1
}
// The answer of GetAddProductInfo, which may also be null as a whole. Inside it any of the three
// fields can be missing on its own, so a form filled from it has to check each one: a known
// warehouse says nothing about the provider.
interface LastStockIn {
  wareHouse?: SourceItem<string>
  productProvider?: Provider
  productNewOrOld?: { id: string }
}
// Two ways of saying no meet in this type: the two status fields use 1 and 2, but checked in
// priceList uses 1 and -1. Writing 2 for an unticked price fails to compile. The order of the
// fields is sent as a sort number with each id, so moving one field usually means new numbers for
// others as well.
interface SavedFormConfig {
  shopGoodNoStatus: 1 | 2
  priceTypeStatus: 1 | 2
  list: { id: string; sort: number }[]
  priceList: { id: string; checked: 1 | -1 }[]
}
// Used both to put goods under a tag and to take them away. The inherited id is a single one while
// productid is a list, so one call changes many goods at once. The name productid is written
// without a capital, unlike productId elsewhere, and has to stay so in the body.
interface TagGoodsMove extends WithId {
  productid: string[]
  resultId?: string
}
// Serves the change of status and the change of lock alike. As status is a plain number, the
// compiler can't notice a value meant for the other of the two operations. ids is an array even
// for one good, and it stays required when selectAll or resultId is given.
interface GoodStatusChange {
  ids: string[]
  status: number
  selectAll?: 1 | 2
  resultId?: string
}
// What a new good is known by afterwards. The name is usually not there, so a caller who wants to
// show it takes it from the form that was sent and doesn't treat its absence as a failure.
export interface NewGood {
  id: string
  showCode: string
  /** Known of an item that was looked up because the answer to its stock-in got lost. */
  name?: string
}
// GetTagMoveProductList and GetProductTagGroupList answer one of two shapes. For the first, test
// typeof answer === 'string' before touching it as a page; for the second, test for noGroup. Some
// bodies and answers are bare values: GetProductInfoByShowCode is sent an array of strings, and a
// draft travels as one string, so the caller turns it into text and back. A new tag names its
// group groupId, a saved one groupid. GetProductRecordListNew and GetProductRecordNew put their
// rows in data, so code that reads list finds nothing there.
export interface Operations {
'/api/Product/GetProductDataList': { sent: Paging & GoodListQuery; answered: PageData<GoodListItem> }
'/api/Product/GetProductDataListByBatch': { sent: Paging & GoodListQuery; answered: PageData<GoodListItem> }
'/api/Product/GetSavePriceProductList': { sent: Paging & GoodListQuery; answered: PageData<PricedGood> }
'/api/Product/GetProductInfoByShowCode': { sent: string[]; answered: (ScannedGood)[] }
'/api/Product/SearchVNXV2ProductList': { sent: { imgUrl: string }; answered: { list?: { productNo: string }[] } }
'/api/Product/SelectAllRecord': { sent: GoodListQuery; answered: string }
'/api/Product/GetProductListStats': { sent: Paging & GoodListQuery; answered: GoodListSummary }
'/api/Product/GetStocksStats': { sent: GoodListQuery; answered: GoodStocksStats }
'/api/Product/GetStockCostStats': { sent: GoodListQuery; answered: GoodStockCostStats }
'/api/Product/GetHistoryStats': { sent: GoodListQuery; answered: GoodHistoryStats }
'/api/Product/GetOverdueStats': { sent: GoodListQuery; answered: GoodOverdueStats }
'/api/FormConfig/GetConfigInfo': { sent: object; answered: AnsweredForm }
'/api/Product/GetAddProductInfo': { sent: object; answered: LastStockIn | null }
'/api/Product/GetProductDraft': { sent: { status: number }; answered: string }
'/api/Product/AddProductDraft': { sent: { status: number; draft: string }; answered: unknown }
'/api/Product/AddProductInfo': { sent: GoodRecord; answered: NewGood }
'/api/Product/SaveProductInfo': { sent: GoodRecord; answered: unknown }
'/api/Product/GetProductInfo': { sent: WithId; answered: LoadedGood }
'/api/Product/VerifyShopGoodNo': { sent: { shopGoodNo: string }; answered: boolean }
'/api/Common/GetBrandOrCategoryInfo': { sent: { articleContent: string }; answered: RecognisedGood }
'/api/Product/GetSPU': { sent: Paging & { keyWords: string; brandId: string; categoryId: number }; answered: PageData<SpuRow> }
'/api/Product/GetSKUNew': { sent: Paging & { keyWords: string; img?: string; spuId?: string }; answered: PageData<SkuRow> }
'/api/Product/GetSearchDetailsNew': { sent: { skuNo: string }; answered: SkuDetail }
'/api/Product/GetProductBase': { sent: Viewed; answered: AnsweredBase }
'/api/Product/GetProductDetails': { sent: Viewed; answered: ProductDetails }
'/api/Product/GetStatusRecord': { sent: Viewed; answered: (BusinessRecord)[] }
'/api/Product/GetOperatingRecord': { sent: Viewed; answered: (OperationRecord)[] }
'/api/BgFinancial/GetPaymentDetailsByProductId': { sent: WithId & { consignment: 1 | 2 }; answered: GivenCollection | null }
'/api/Product/SaveStatusInfo': { sent: GoodStatusChange; answered: unknown }
'/api/Product/SaveLockStatusInfo': { sent: GoodStatusChange; answered: unknown }
'/api/Product/SavePriceInfo': { sent: PriceChange[]; answered: unknown }
'/api/Product/SaveShowimgUrl': { sent: WithId & { type: 1 | 2; showimgUrlList: Media[] }; answered: unknown }
'/api/Product/SaveProductTags': { sent: WithId & { tagList: string[] }; answered: unknown }
'/api/Product/DeleteProductInfo': { sent: WithId; answered: unknown }
'/api/Product/GetRecycledList': { sent: Paging; answered: PageData<RecycledGood> }
'/api/Product/RestoreProductInfo': { sent: WithId; answered: unknown }
'/api/Product/GetComprehensiveCost': { sent: Viewed; answered: ComprehensiveCost }
'/api/OtherCost/GetOtherCostDetails': { sent: WithId; answered: OtherCost }
'/api/OtherCost/AddOtherCostInfo': { sent: OtherCostForm; answered: unknown }
'/api/OtherCost/SaveOtherCostInfo': { sent: OtherCostForm; answered: unknown }
'/api/OtherCost/DelOtherCostInfo': { sent: WithId; answered: unknown }
'/api/OtherCost/GetOperatingRecord': { sent: Paging & WithId; answered: PageData<ChangeRecord> }
'/api/OtherCostType/GetOtherCostTypeList': { sent: Paging & { status: number; keyWords: string }; answered: PageData<Entry> }
'/api/OtherCostType/AddOtherCostTypeInfo': { sent: Omit<Entry, 'id'>; answered: WithId }
'/api/OtherCostType/SaveOtherCostTypeInfo': { sent: Entry; answered: unknown }
'/api/OtherCostType/DelOtherCostTypeInfo': { sent: WithId; answered: unknown }
'/api/ProductTag/GetProductTagList': { sent: Paging & { name: string; status?: number }; answered: PageData<ProductTag> }
'/api/ProductTag/GetProductTagDetails': { sent: WithId; answered: Omit<ProductTag, 'id' | 'inventory'> }
'/api/ProductTag/AddProductTagInfo': { sent: { name: string; groupId?: string }; answered: WithId }
'/api/ProductTag/SaveProductTagInfo': { sent: WithId & { name: string; status: 1 | 2; groupid?: string }; answered: unknown }
'/api/ProductTag/DelProductTagById': { sent: WithId; answered: unknown }
'/api/Product/GetProductScreenListV2': { sent: Paging & TagGoodsQuery; answered: PageData<TagGood> & { stock: number } }
'/api/Product/GetTagMoveProductList': { sent: Paging & TagMoveQuery | Partial<Paging> & TagMoveQuery; answered: PageData<MovableGood> | string }
'/api/TagProductMain/AddTagProductMainInfo': { sent: TagGoodsMove; answered: unknown }
'/api/TagProductMain/DelTagProductMainById': { sent: TagGoodsMove; answered: unknown }
'/api/ProductTagGroup/GetProductTagGroupList': { sent: Paging & { groupName: string }; answered: PageData<ProductTagGroup> & { noGroup: number } | PageData<ProductTagGroup> }
'/api/ProductTagGroup/GetProductTagGroupDetails': { sent: Paging & WithId & { keyword: string }; answered: PageData<ProductTag> }
'/api/ProductTagGroup/AddTagGroupInfo': { sent: { name: string }; answered: unknown }
'/api/ProductTagGroup/SaveProductTagGroupInfo': { sent: WithId & { name: string }; answered: unknown }
'/api/ProductTagGroup/DelProductTagGroupById': { sent: WithId; answered: unknown }
'/api/ProductTagGroup/GetTagGroupMoveTagList': { sent: Paging & WithId & { moveType: TagMoveType; keyWords?: string }; answered: PageData<Named> }
'/api/ProductTagGroup/MoveTagGroupInfo': { sent: { moveType: TagMoveType; tagIds: string[]; groupId: string }; answered: unknown }
'/api/ProductTagRecord/GetProductTagRecord': { sent: WithId; answered: (TagOperationRecord)[] }
'/api/ProductTagRecord/GetProductRecordListNew': { sent: Pick<Paging, 'pageIndex' | 'pageSize'>; answered: { data: TagOperationRecord[]; total: number } }
'/api/ProductRecord/GetProductRecordNew': { sent: WithId & { tagname: string } & Pick<Paging, 'pageIndex' | 'pageSize'>; answered: { data: TagGoodsMoveRecord[]; total: number } }
'/api/FormConfig/GetConfigListById': { sent: object; answered: FormConfig }
'/api/FormConfig/SaveConfigInfo': { sent: SavedFormConfig; answered: unknown }
'/api/Product/GetProductFlowConfigInfo': { sent: object; answered: { configSwitch: number } }
'/api/Product/ModifyProductFlowConfig': { sent: { configSwitch: 0 | 1 }; answered: unknown }
'/api/ProductOverdue/GetProductOverduetails': { sent: WithId; answered: OverdueSetting }
'/api/ProductOverdue/SaveProductOverdueInfo': { sent: WithId & Pick<OverdueSetting, 'overDueStandard'> & { data: { id: string; overdueDay: number }[] }; answered: unknown }
'/api/ProductAccessory/GetProductAccessoryList': { sent: Paging & { status: number; name?: string }; answered: PageData<Entry> }
'/api/ProductAccessory/GetProductAccessoryDetails': { sent: WithId; answered: Omit<Entry, 'id'> }
'/api/ProductAccessory/AddProductAccessoryInfo': { sent: Omit<Entry, 'id'>; answered: unknown }
'/api/ProductAccessory/SaveProductAccessoryInfo': { sent: Entry; answered: unknown }
'/api/ProductAccessory/DelProductAccessoryById': { sent: WithId; answered: unknown }
}
}
declare module 'operations/im' {
import {
  type ChatBannedInfo,
  type ChatHistoryRecord,
  type ChatImageQuery,
  type ChatImageRecord,
  type ChatMember,
  type ChatMerchantInfo,
  type ChatNotice,
  type ChatShopBan,
  type ChatUser,
  SuperChannelId,
  SuperTargetId,
  type UserBehaviorLog,
} from '@/models/chat'
import type { ChatImageHit, ChatImageSearch } from '@/models/check-market'
import { chat } from '@/utils/request/side-services'
import type { Paging } from '@/utils/request/types'
// For the lists of members and of shops. keyWords is required, so a list without a filter still
// has to send the field. The paging comes along through Paging and lies on the same level.
interface Search extends Paging {
  keyWords: string
}
// Names the people to silence by group, channel and user ids. Lifting the ban takes the same three
// values, so they have to be known then as well; a ban differs by its period. In both cases the
// ids are a list, and one call can cover several people.
interface Muted {
  groupId: string
  busChannel: string
  userIds: string[]
}
// GetUserToken is sent Record<string, never>, which accepts an empty object and rejects one with
// fields. GetUserInfoInDb takes a group, a user, both or neither, and answers an array even for
// one user, so a caller takes the first entry and has to expect none. The totals are called count
// here, not total. CloseShop and ReOpenShop form a pair and take the same shopMerchantCode.
// Spellings such as AultraGroup, Ultral and GetCountDonwnInfo are part of the keys and must not be
// corrected on one side alone.
export interface Operations {
'/IM/api/User/GetUserToken': { sent: Record<string, never>; answered: { userToken: string } }
'/IM/api/User/GetUserInfoInDb': { sent: { groupId?: string; userId?: string }; answered: (ChatUser)[] }
'/IM/api/User/QueryUserList': { sent: Search & { filterMobileNo?: boolean }; answered: { list: ChatMember[]; count: number } }
'/IM/api/User/GetUserStatus': { sent: { userCode: string }; answered: ChatBannedInfo }
'/IM/api/User/GetShopList': { sent: Search; answered: { list: ChatShopBan[] } }
'/IM/api/User/CloseShop': { sent: { shopMerchantCode: string }; answered: unknown }
'/IM/api/User/ReOpenShop': { sent: { shopMerchantCode: string }; answered: unknown }
'/IM/api/User/GetMerchantInfo': { sent: { userId: string }; answered: ChatMerchantInfo }
'/IM/api/User/GetOtherMerchantMemberInGroupList': { sent: { userId: string; groupId: string }; answered: (ChatUser)[] }
'/IM/api/CallBack/UploadUserBehavior': { sent: UserBehaviorLog; answered: unknown }
'/IM/api/User/GetUserStatusCount': { sent: { groupId: string; status: number; filterMobileNo: boolean }; answered: { count: number } }
'/IM/api/HistoryMessage/Query': { sent: {
      /**
       * A plain number, so the compiler accepts a kind of conversation that does not exist.
       */
      conversationType: number
      targetId: string
      /**
       * Singular, where Search above has keyWords. A value of that type can't be passed on here
       * without renaming the field.
       */
      keyWord: string
      channelId: string
      /**
       * Spelled out here instead of coming from Paging. The answer is a bare array without a
       * count, so the length of a page is the one hint at whether another follows.
       */
      pageIndex: number
      pageSize: number
    }; answered: (ChatHistoryRecord)[] }
'/IM/api/HistoryMessage/NotifyMessage': { sent: object; answered: string }
'/IM/api/HistoryMessage/QueryHistoryMessageImage': { sent: ChatImageQuery; answered: { list?: ChatImageRecord[] } }
'/IM/api/HistoryMessage/MessageOverview': { sent: { messageId: string; rank: number }; answered: (ChatHistoryRecord)[] }
'/IM/api/HistoryMessage/SearchAliCloudImages': { sent: ChatImageSearch; answered: (ChatImageHit)[] }
'/IM/api/AultraGroup/GetUltralGroupMessageNotice': { sent: { groupId: string }; answered: ChatNotice }
'/IM/api/AultraGroup/AddUltralGroupUserBanned': { sent: Muted & { period: number }; answered: unknown }
'/IM/api/AultraGroup/DelUltralGroupUserBanned': { sent: Muted; answered: unknown }
'/IM/api/AultraGroup/GetCountDonwnInfo': { sent: { groupId: string }; answered: { openDate?: string } }
'/IM/api/AultraGroup/UltralGroupMessageRecall': { sent: { messageId: string; isAdmin: boolean }; answered: unknown }
'/IM/api/AultraGroup/GetImageViewCount': { sent: { messageUid: string }; answered: { viewCount: number } }
}
}
/**
 * Four areas of stock work lie together here: counting, parcels, transfers between warehouses and
 * returns to a supplier. The sandbox looks up its handlers by the same paths; its tests pass
 * bodies as never, which switches the check against these types off, so a changed body here
 * doesn't make those tests fail to compile.
 */
declare module 'operations/inventory' {
import type {
  CheckItem,
  CheckList,
  CheckListQuery,
  CheckPlan,
  CheckSearch,
  Count,
  ItemCount,
  NewPlan,
  PlanCounts,
  PlanQuery,
  ReaderCounts,
  ScannedItem,
  WarehousesToCount,
} from '@/models/count'
import type { GoodListItem, GoodListQuery } from '@/models/good/list'
import type {
  GoodsParcel,
  GoodsReceiptChoice,
  LogisticsListQuery,
  LogisticsListRow,
  LogisticsRecord,
  LogisticsStateChange,
  ShipmentChange,
  ShipmentInfo,
  TrackRecord,
} from '@/models/logistics'
import type { ChangeHistory } from '@/models/operate-log'
import type {
  PurchaseReturn,
  PurchaseReturnEditPayload,
  PurchaseReturnPayload,
  PurchaseReturnQuery,
  PurchaseReturnRow,
} from '@/models/purchase-return'
import type {
  NewTransfer,
  StockTransfer,
  TransferBack,
  TransferListQuery,
  TransferListRow,
  TransferScope,
  TransferStatisticsRow,
  TransferSummary,
} from '@/models/transfer'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// SaveCheckInfo takes a count for the id and may carry parts of an ItemCount, while
// SaveCheckInfoById wants the ItemCount in full. Asking for the changes of a purchase return
// demands pageIndex -1, and the answer is a ChangeHistory and not a page, so there is no next page
// to load. GetTransferStatisticsByType is sent page fields but answers a bare array; in the
// sandbox statisticsType 1 gives rows such as 新仓 with productCount 3. SaveShipmentInfo takes
// shipmentStatus 1 alone; in the sandbox a parcel reported as sent is taken back through
// SaveLogisticsStatus.
export interface Operations {
'/api/StockCheck/GetCheckPlanDataList': { sent: Paging & PlanQuery; answered: PageData<CheckPlan> }
'/api/StockCheck/GetCheckPlanStats': { sent: Paging & PlanQuery; answered: PlanCounts }
'/api/StockCheck/GetCheckList': { sent: Paging & CheckListQuery; answered: CheckList }
'/api/StockCheck/AddCheckPlanInfo': { sent: NewPlan; answered: unknown }
'/api/StockCheck/DelCheckPlanById': { sent: WithId; answered: unknown }
'/api/StockCheck/SaveCheckPlanInfo': { sent: WithId; answered: unknown }
'/api/StockCheck/SaveCheckInfo': { sent: WithId & Count & Partial<ItemCount>; answered: unknown }
'/api/StockCheck/GetCheckDetails': { sent: WithId & { productId: string }; answered: ScannedItem }
'/api/StockCheck/SaveCheckInfoById': { sent: ItemCount; answered: unknown }
'/api/StockCheck/GetCheckProductsList': { sent: Paging & CheckSearch; answered: PageData<CheckItem> }
'/api/Warehouse/GetWarehouseSelect': { sent: { keyWords: string; shopId: string[] }; answered: WarehousesToCount }
'/api/StockCheck/GetRFIDCheckList': { sent: typeof data; answered: (CheckItem)[] }
'/api/StockCheck/SaveRFIDCheckInfo': { sent: ReaderCounts; answered: unknown }
'/api/Logistics/GetTrackList': { sent: WithId; answered: TrackRecord }
'/api/Logistics/GetLogisticsList': { sent: Paging & LogisticsListQuery; answered: PageData<LogisticsListRow> }
'/api/Logistics/GetLogisticsDetails': { sent: WithId; answered: LogisticsRecord }
'/api/Logistics/SaveLogisticsStatus': { sent: LogisticsStateChange; answered: unknown }
'/api/Logistics/SaveProductDelivery': { sent: GoodsReceiptChoice; answered: unknown }
'/api/Logistics/SaveReceiveInfo': { sent: WithId & { useSigningTime: 1 | 2; shipment: ShipmentInfo }; answered: unknown }
'/api/Logistics/SaveLogisticsinfo': { sent: ShipmentChange; answered: unknown }
'/api/StockTransfer/GetTransferDataList': { sent: Paging & TransferListQuery; answered: PageData<TransferListRow> }
'/api/StockTransfer/GetTransferStatistics': { sent: TransferScope; answered: (TransferSummary)[] }
'/api/StockTransfer/GetTransferStatisticsByType': { sent: TransferScope & { statisticsType: 1 | 2; pageIndex: number; pageSize: number }; answered: (TransferStatisticsRow)[] }
'/api/Product/GetProductDataList': { sent: Paging & GoodListQuery; answered: PageData<GoodListItem> }
'/api/StockTransfer/GetTransferDetails': { sent: WithId; answered: StockTransfer }
'/api/StockTransfer/AddTransferInfo': { sent: NewTransfer; answered: unknown }
'/api/StockTransfer/AddBacktrackInfo': { sent: TransferBack; answered: unknown }
'/api/StockTransfer/ConfirmTransfer': { sent: WithId & { type: 1 | 2 }; answered: unknown }
'/api/PurchaseReturn/AddPurchaseReturn': { sent: PurchaseReturnPayload; answered: unknown }
'/api/PurchaseReturn/SavePurchaseReturnInfo': { sent: PurchaseReturnEditPayload; answered: unknown }
'/api/PurchaseReturn/GetPurchaseReturnList': { sent: Paging & PurchaseReturnQuery; answered: PageData<PurchaseReturnRow> }
'/api/PurchaseReturn/GetPurchaseReturnDetails': { sent: WithId; answered: PurchaseReturn }
'/api/PurchaseReturn/SaveShipmentInfo': { sent: WithId & { shipmentStatus: 1; shipment: ShipmentInfo }; answered: unknown }
'/api/PurchaseReturn/GetOperatingRecord': { sent: WithId & { pageIndex: -1 }; answered: ChangeHistory }
'/api/ProductLogistics/AddLogisticsInfo': { sent: GoodsParcel; answered: unknown }
}
}
/**
 * The counterpart to operations/authenticate for repairs. It borrows Organization and EntrySearch
 * from the appraisal models, so a field added there reaches the repair projects and organisations
 * too. The paths here begin with /Api, with a capital.
 */
declare module 'operations/maintain' {
import type { EntrySearch, Organization } from '@/models/authenticate'
import type {
  MaintainListQuery,
  MaintainListRow,
  MaintainOrder,
  MaintainStatistics,
  MaintainTransferSetting,
  NewMaintenance,
  SavedMaintainProduct,
  SavedMaintenance,
} from '@/models/maintain'
import type { ChangeHistory } from '@/models/operate-log'
import type { ServiceCancellation } from '@/models/service-order'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// Projects and organisations use the same type, so the compiler can't tell a project passed to
// UpdMaintainOrganization from an organisation; the path alone decides. An organisation can be
// loaded by id, but there is no such operation for a project, so editing one starts from its row
// in the list. The statistics come with the list itself. Reading the transfer setting has a plural
// s in its path, saving it has none. GetCompleteFrequency is sent product ids but answers rows
// without them, and products may be missing.
export interface Operations {
'/Api/MaintainProject/GetMaintainProjects': { sent: Paging & EntrySearch; answered: PageData<Organization> }
'/Api/MaintainProject/AddMaintainProject': { sent: Omit<Organization, 'id'>; answered: unknown }
'/Api/MaintainProject/UpdMaintainProject': { sent: Organization; answered: unknown }
'/Api/MaintainProject/DelMaintainProject': { sent: WithId; answered: unknown }
'/Api/MaintainProject/GetMaintainOrganizations': { sent: Paging & EntrySearch; answered: PageData<Organization> }
'/Api/MaintainProject/AddMaintainOrganization': { sent: Omit<Organization, 'id'>; answered: unknown }
'/Api/MaintainProject/UpdMaintainOrganization': { sent: Organization; answered: unknown }
'/Api/MaintainProject/DelMaintainOrganization': { sent: WithId; answered: unknown }
'/Api/MaintainProject/GetMaintainOrganizationInfo': { sent: WithId; answered: Organization }
'/Api/Maintain/GetMaintainList': { sent: Paging & MaintainListQuery; answered: PageData<MaintainListRow> & MaintainStatistics }
'/Api/Maintain/AddInnerMaintain': { sent: NewMaintenance; answered: unknown }
'/Api/Maintain/AddOuterMaintain': { sent: NewMaintenance; answered: unknown }
'/Api/Maintain/GetMaintainDetail': { sent: WithId; answered: MaintainOrder }
'/Api/Maintain/CancelMaintain': { sent: ServiceCancellation; answered: unknown }
'/Api/Maintain/SaveInnerMaintain': { sent: SavedMaintenance; answered: unknown }
'/Api/Maintain/GetOperationRecord': { sent: WithId & { pageIndex: -1 }; answered: ChangeHistory }
'/Api/Maintain/SaveOuterProduct': { sent: SavedMaintainProduct; answered: unknown }
'/Api/Maintain/GetCompleteFrequency': { sent: { productIds: string[] }; answered: { products?: { frequency: number }[] } }
'/Api/MaintainProject/SaveMaintainSTSetting': { sent: MaintainTransferSetting; answered: unknown }
'/Api/MaintainProject/GetMaintainSTSettings': { sent: object; answered: MaintainTransferSetting }
}
}
/**
 * Follows money and goods on the selling side: orders, bookings, searches for a customer against a
 * deposit, settlements with consignors, gifts, channels and accounts. Records of changes come in
 * more than one form: a page of ChangeRecord for an order, a ChangeHistory for a booking, a
 * deposit match or a settlement, and an array of its own type for gifts. A view shared between
 * them has to allow for that.
 */
declare module 'operations/order' {
import type { Cancellation } from '@/models/after-sale'
import type { OptionGroups } from '@/models/collection'
import type { AccountType, SettlementAccount, SettlementAccountDetail, SettlementAccountForm } from '@/models/finance'
import type { ChangeHistory, ChangeRecord } from '@/models/operate-log'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { ShipmentInfo } from '@/models/logistics'
import type { SaleOrderListQuery } from '@/models/order/list'
import type {
  Gift,
  GiftForm,
  GiftLogEntry,
  GiftQuery,
  SaleOrder,
  SaleOrderListRow,
  SaleOrderListStats,
  SellAmountStats,
} from '@/models/order/record'
import type { SaleChannelGroup, SaleChannelInfo } from '@/models/order/sale-channel'
import type {
  BookedOrder,
  BookedOrderListRow,
  BookedOrderStatistics,
  ChangedBooking,
  EditedBooking,
  NewBooking,
  ReserveQuery,
} from '@/models/reservation'
import type {
  ConsignmentSettlement,
  NewSettlement,
  SettleGoodsQuery,
  SettleGoodsRow,
  SettlementForm,
  SettlementOrderRow,
  SettlementPendingRow,
  SettlementQuery,
  SettlementStats,
} from '@/models/settlement'
import type {
  DepositMatch,
  DepositMatchFigures,
  DepositMatchPayload,
  DepositMatchRow,
  EditedMatch,
  MatchQuery,
} from '@/models/sourcing'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// What a new order is known by. Bookings and deposit matches answer it directly, but
// AddOrderInfoNew wraps it, so the id is answer.order.id there and answer.id in the other two.
interface NewOrder {
  id: string
  showCode: string
}
// Cancelling an order, a booking or a deposit match takes the id with a Cancellation; a settlement
// takes cancelMemo and the ids of its details instead. A booking and a deposit match can each be
// loaded in two ways: Details for the full record, Info for the type that editing starts from.
// Rows of the settlement list are pending ones or orders, so fields that just one of them has need
// a check first. DelSettlementAccountById is sent a status of 1 or 2 despite its name. The count
// of a gift may be text or a number.
export interface Operations {
'/api/Order/AddOrderInfoNew': { sent: SaleOrderPayload; answered: { order: NewOrder } }
'/api/Order/GetOrderDataList': { sent: Paging & SaleOrderListQuery; answered: PageData<SaleOrderListRow> }
'/api/Order/GetOrderListStats': { sent: Paging & SaleOrderListQuery; answered: SaleOrderListStats }
'/api/Order/GetSellAmountStats': { sent: SaleOrderListQuery; answered: SellAmountStats }
'/api/Order/GetOrderDetail': { sent: WithId; answered: SaleOrder }
'/api/Order/SaveOrderInfoNew': { sent: SaleOrderPayload; answered: unknown }
'/api/Order/CancelOrder': { sent: WithId & Cancellation; answered: unknown }
'/api/Order/SaveOrderShipmentInfo': { sent: WithId & { shipmentStatus: 1; shipment: ShipmentInfo }; answered: unknown }
'/api/Order/GetOperatingRecord': { sent: Paging & WithId; answered: PageData<ChangeRecord> }
'/api/OrderPrint/CreateOrderPDF': { sent: WithId & { orderId: string }; answered: string }
'/api/BookedOrder/GetBookedOrdersList': { sent: Paging & ReserveQuery; answered: PageData<BookedOrderListRow> }
'/api/BookedOrder/GetBookedOrderStatistics': { sent: Partial<Paging> & ReserveQuery; answered: BookedOrderStatistics }
'/api/BookedOrder/GetBookedOrderDetails': { sent: WithId; answered: BookedOrder }
'/api/BookedOrder/GetBookedOrderInfo': { sent: WithId; answered: EditedBooking }
'/api/BookedOrder/CancelBookedOrder': { sent: WithId & Cancellation; answered: unknown }
'/api/BookedOrder/AddBookedOrder': { sent: NewBooking; answered: NewOrder }
'/api/BookedOrder/SaveBookedOrder': { sent: ChangedBooking; answered: unknown }
'/api/BookedOrder/GetOperatingRecord': { sent: WithId; answered: ChangeHistory }
'/api/DepositMatch/GetDepositMatchList': { sent: Paging & MatchQuery; answered: PageData<DepositMatchRow> & DepositMatchFigures }
'/api/DepositMatch/GetDepositMatchDetails': { sent: WithId; answered: DepositMatch }
'/api/DepositMatch/AddDepositMatch': { sent: DepositMatchPayload; answered: NewOrder }
'/api/DepositMatch/SaveDepositMatch': { sent: DepositMatchPayload; answered: unknown }
'/api/DepositMatch/GetDepositMatchInfo': { sent: WithId; answered: EditedMatch }
'/api/DepositMatch/AgainMatch': { sent: WithId; answered: unknown }
'/api/DepositMatch/FindProduct': { sent: WithId & { productId: string }; answered: unknown }
'/api/DepositMatch/CancelMatch': { sent: WithId & Cancellation; answered: unknown }
'/api/DepositMatch/GetOperatingRecord': { sent: WithId; answered: ChangeHistory }
'/api/ConsignmentSettlement/GetSettlementOrderDataList': { sent: Paging & SettlementQuery; answered: PageData<SettlementPendingRow | SettlementOrderRow> }
'/api/ConsignmentSettlement/GetSettlementProductInfos': { sent: Paging & SettleGoodsQuery; answered: PageData<SettleGoodsRow> }
'/api/ConsignmentSettlement/GetSettlementOrderStats': { sent: Paging & SettlementQuery; answered: SettlementStats }
'/api/ConsignmentSettlement/GetSettlementOrderDetails': { sent: WithId; answered: ConsignmentSettlement }
'/api/ConsignmentSettlement/AddSettlementOrder': { sent: NewSettlement; answered: unknown }
'/api/ConsignmentSettlement/SaveSettlementOrder': { sent: WithId & SettlementForm; answered: unknown }
'/api/ConsignmentSettlement/CancelSettlementOrder': { sent: WithId & { cancelMemo: string; detailsId: string[] }; answered: unknown }
'/api/ConsignmentSettlement/GetOperatingRecord': { sent: WithId & { pageIndex: -1 }; answered: ChangeHistory }
'/api/Gift/GetGiftList': { sent: Paging & GiftQuery; answered: PageData<Gift> }
'/api/Gift/AddGiftInfo': { sent: GiftForm; answered: unknown }
'/api/Gift/SaveGiftCountInfo': { sent: WithId & { count: number | string }; answered: unknown }
'/api/Gift/EnableGift': { sent: WithId & { status: 1 | 2 }; answered: unknown }
'/api/Gift/DelGiftById': { sent: WithId; answered: unknown }
'/api/Gift/GetGiftDetails': { sent: WithId; answered: Gift }
'/api/Gift/SaveGiftInfo': { sent: WithId & GiftForm; answered: unknown }
'/api/Gift/GetGiftLogs': { sent: WithId & { pageIndex: -1 }; answered: GiftLogEntry[] }
'/api/SaleChannel/GetSaleChannelList': { sent: { name?: string }; answered: (SaleChannelGroup)[] }
'/api/SaleChannel/AddSaleChannelInfo': { sent: SaleChannelInfo; answered: unknown }
'/api/SaleChannel/SaveSaleChannelInfo': { sent: WithId & SaleChannelInfo; answered: unknown }
'/api/SaleChannel/DelSaleChannelInfo': { sent: WithId; answered: unknown }
'/api/SaleChannel/GetSaleChannelDetails': { sent: WithId; answered: SaleChannelInfo }
'/api/SaleChannel/GetSaleChannelSelect': { sent: object; answered: OptionGroups }
'/api/AccountType/AddAccountTypeInfo': { sent: Omit<AccountType, 'id'>; answered: unknown }
'/api/AccountType/SaveAccountTypeInfo': { sent: AccountType; answered: unknown }
'/api/AccountType/GetAccountTypeDetails': { sent: WithId; answered: Partial<Pick<AccountType, 'name'>> }
'/api/AccountType/DelAccountTypeById': { sent: WithId; answered: unknown }
'/api/AccountType/GetAccountTypeList': { sent: Paging & { name: string }; answered: PageData<AccountType> }
'/api/SettlementAccount/AddSettlementAccountInfo': { sent: SettlementAccountForm; answered: unknown }
'/api/SettlementAccount/SaveSettlementAccountInfo': { sent: SettlementAccountForm; answered: unknown }
'/api/SettlementAccount/DelSettlementAccountById': { sent: WithId & { status: 1 | 2 }; answered: unknown }
'/api/SettlementAccount/GetSettlementAccountDetails': { sent: WithId; answered: SettlementAccountDetail }
'/api/SettlementAccount/GetSettlementAccountList': { sent: Paging & { name?: string; keyWords?: string }; answered: PageData<SettlementAccount> }
'/api/Receivables/GetSettlementSelect': { sent: object; answered: OptionGroups }
'/api/Receivables/GetQrSettlementAccounts': { sent: object; answered: (NonNullable<OptionGroups['list']>[number])[] }
}
}
/**
 * The people and places of a merchant: shops, departments, employees and roles. Changing a
 * department, an employee or a role uses the same type as adding one, so whether the id is there
 * is not checked by the choice of path.
 */
declare module 'operations/organisation' {
import type {
  Department,
  DepartmentNode,
  Employee,
  OrgSearch,
  OrgSearchHistory,
  OrgSearchResult,
  Role,
  RoleModule,
  SavedDepartment,
  SavedRole,
  Shop,
  ShopDetail,
  ShopUser,
  ShopUserDetail,
} from '@/models/organisation'
import type { LetteredList } from '@/models/lettered-list'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'
// In this module the ids carry the name of what they belong to: deptId, userId, roleId. An object
// with id, as WithId has it in other modules, is refused, and a department can't be mistaken for a
// user.
interface OfDepartment {
  deptId: string
}
// Also what GetShopListById is sent. Despite the name of that path, the id is one of a user and
// not of a shop. The shops answered there come without their logo, so a row from it can't stand in
// for a full Shop.
interface OfUser {
  userId: string
}
// Used for loading and deleting a role. GetAppointPowerByRole is the exception: it is sent id and
// not roleId, and answers a plain boolean.
interface OfRole {
  roleId: string
}
// The name can be nothing but the empty string, so this list can't be narrowed by name through the
// request; a caller with a search box has to filter the answer. isIncludedFreeze may be a boolean
// or a number, and the type doesn't say which numbers are meant.
interface EmployeeSearch {
  name: ''
  userType?: number
  isIncludedFreeze?: boolean | number
}
// GetDeptInfoByUser has three optional fields, so an empty object compiles as well, and the caller
// has to make sure the right one is set. UpdateShopInfo is sent the same type that GetShopDetails
// answers: load the shop, change the fields and send back the whole. DelUserSearchLog stands in
// operations/common too, with the same types; see Declared for what happens if they drift apart.
export interface Operations {
'/api/Shop/GetShopList': { sent: Paging; answered: PageData<Shop> }
'/api/Shop/GetShopDetails': { sent: { shopId: string }; answered: ShopDetail }
'/api/Shop/UpdateShopInfo': { sent: ShopDetail; answered: unknown }
'/api/Shop/GetShopListById': { sent: OfUser; answered: (Omit<Shop, 'shopLogo'>)[] }
'/api/Department/AddDeptInfo': { sent: SavedDepartment; answered: unknown }
'/api/Department/SaveDeptInfo': { sent: SavedDepartment; answered: unknown }
'/api/Department/GetDeptDetails': { sent: OfDepartment; answered: Department }
'/api/Department/GetDeptInfoByUser': { sent: Partial<OfDepartment & OfUser & { merchantId: string }>; answered: DepartmentNode }
'/api/Department/GetDeptInfoByType': { sent: OrgSearch; answered: OrgSearchResult }
'/api/Department/DelDeptInfo': { sent: OfDepartment; answered: unknown }
'/api/ShopUser/GetUserDetails': { sent: OfUser; answered: ShopUserDetail }
'/api/ShopUser/UpdateUserStatus': { sent: OfUser & { userStatus: 1 | 2 }; answered: unknown }
'/api/ShopUser/DelUserInfo': { sent: OfUser; answered: unknown }
'/api/ShopUser/AddUserInfo': { sent: ShopUser; answered: unknown }
'/api/ShopUser/UpdateUserInfo': { sent: ShopUser; answered: unknown }
'/api/ShopUser/GetChooseUserList': { sent: EmployeeSearch; answered: LetteredList<Employee> }
'/api/ModuleAction/GetModuleActionInfo': { sent: object; answered: (RoleModule)[] }
'/api/Role/AddRoleInfoNew': { sent: SavedRole; answered: unknown }
'/api/Role/GetRoleDetailsNew': { sent: OfRole; answered: Role }
'/api/Role/SaveRoleInfoNew': { sent: SavedRole; answered: unknown }
'/api/Role/DelRoleInfo': { sent: OfRole; answered: unknown }
'/api/Role/GetAppointPowerByRole': { sent: { id: string }; answered: boolean }
'/api/UserSearchLog/GetUserSearchLog': { sent: { dataSize: number }; answered: OrgSearchHistory }
'/api/UserSearchLog/DelUserSearchLog': { sent: { logType: number }; answered: unknown }
}
}
declare module 'operations/print' {
import type {
  LabelTemplate,
  LabelTemplateForm,
  LabelTemplateOptions,
  OrderTemplate,
  OrderTemplateForm,
} from '@/models/print'
import { post } from '@/utils/request/operation'
import type { WithId } from '@/utils/request/types'
// One label to print, given by print and product. GetPrintProductImage takes one of them,
// GetPrintProductImageList an array of them as the whole body. For a repair the orderId comes on
// top.
interface Label {
  printId: string
  productId: string
}
// Where paging is given for the order templates, it can be page 1 with 100 rows and nothing else,
// so a second page can't be asked for with this type. Both lists may be missing from their
// answers. Changing an order template adds the id to the form, whereas a label template is added
// and saved with one and the same type. The rows of GetPrintProductImageList hold an image address
// and no product id, so they don't say which label they belong to.
export interface Operations {
'/api/TemplatePrint/GetTemplatePrintList': { sent: { templateStatus: 1 | 2 }; answered: { list?: LabelTemplate[] } }
'/api/TemplatePrint/GetPrintTemplateData': { sent: object; answered: LabelTemplateOptions }
'/api/TemplatePrint/AddTemplatePrintInfo': { sent: LabelTemplateForm; answered: unknown }
'/api/TemplatePrint/SaveTemplatePrintInfo': { sent: LabelTemplateForm; answered: unknown }
'/api/TemplatePrint/DelTemplatePrintById': { sent: WithId; answered: unknown }
'/api/TemplatePrint/GetTemplatePrintDetails': { sent: WithId; answered: LabelTemplate }
'/api/TemplatePrint/GetPrintProductImage': { sent: Label; answered: { imageUrl: string } }
'/api/TemplatePrint/GetPrintProductImageList': { sent: Label[]; answered: { imageUrl: string }[] }
'/api/TemplatePrint/PrintMaintainOuterProductImage': { sent: Label & { orderId: string }; answered: { imageUrl: string } }
'/api/OrderPrint/GetTemplateList': { sent: { templateStatus: 1 | 2; pageIndex?: 1; pageSize?: 100 }; answered: { list?: OrderTemplate[] } }
'/api/OrderPrint/GetTemplateDetail': { sent: WithId; answered: OrderTemplate }
'/api/OrderPrint/AddTemplate': { sent: OrderTemplateForm; answered: unknown }
'/api/OrderPrint/EditTemplate': { sent: WithId & OrderTemplateForm; answered: unknown }
'/api/OrderPrint/DeleteTemplate': { sent: WithId; answered: unknown }
}
}
declare module 'operations/record' {
import type { OperateLogEntry, OperateLogQuery } from '@/models/operate-log'
import type { SourceItem } from '@/models/source-item'
import { list, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'
// Both operations go by module, a plain number. In the sandbox 1 finds the entries of goods, such
// as 修改价格, and 2 those of orders, such as 销售开单. An entry there has a title and a list of labelled
// contents, and a price the user may not see arrives as three stars, so contents can't be relied
// on to hold a number.
export interface Operations {
'/api/OperateLog/GetOperateTypeList': { sent: { module: number }; answered: (SourceItem<string>)[] }
'/api/OperateLog/GetOperateList': { sent: Paging & OperateLogQuery; answered: PageData<OperateLogEntry> }
}
}
declare module 'operations/statement' {
import type { DailyData } from '@/models/home'
import type {
  BuyerRankRow,
  PopularSkuRow,
  SaleCondition,
  SellerRankRow,
  StatementQuery,
  StatementRow,
} from '@/models/statement'
import { list, post } from '@/utils/request/operation'
// One StatementQuery serves the first six operations, so a change of period or filter can be sent
// to them as the same object. GetSaleCondition answers one object, the five after it arrays
// without paging. GetDailyData stands apart: it is sent an empty object and doesn't follow the
// query.
export interface Operations {
'/api/BossStatement/GetSaleCondition': { sent: StatementQuery; answered: SaleCondition }
'/api/BossStatement/GetCustomerType': { sent: StatementQuery; answered: (StatementRow)[] }
'/api/BossStatement/GetSaleChannel': { sent: StatementQuery; answered: (StatementRow)[] }
'/api/BossStatement/GetPopularSku': { sent: StatementQuery; answered: (PopularSkuRow)[] }
'/api/BossStatement/GetSellerRank': { sent: StatementQuery; answered: (SellerRankRow)[] }
'/api/BossStatement/GetBuyerRank': { sent: StatementQuery; answered: (BuyerRankRow)[] }
'/api/BossStatement/GetDailyData': { sent: object; answered: DailyData }
}
}
declare module 'operations/user' {
import type { CommonModule, Distribution, PermissionInfo, UserFeature, UserInfo } from '@/models/user'
import { list, post } from '@/utils/request/operation'
// UpdateMyInfo makes both picked fields required, even if they are optional in UserInfo: whoever
// changes just the name has to send the present userLogo along with it. A new phone number needs
// the code sent to it, and a new password the old one. The common modules and those of the home
// page are answered as the same type, so the two lists can share their display, but
// SaveCommonModule takes a type of its own.
export interface Operations {
'/api/Shop/GetShopBind': { sent: object; answered: Distribution }
'/api/PersonalCenter/GetMyInfo': { sent: object; answered: UserInfo }
'/api/PersonalCenter/UpdateMyPwd': { sent: { pwd: string; newPwd: string }; answered: unknown }
'/api/PersonalCenter/UpdateMyMobile': { sent: { newMobile: string; verificationCode: string }; answered: unknown }
'/api/PersonalCenter/UpdateMyInfo': { sent: Required<Pick<UserInfo, 'userLogo' | 'userName'>>; answered: unknown }
'/api/ModuleAction/GetPowerInfoByUser': { sent: object; answered: PermissionInfo }
'/api/ModuleAction/GetCommonModuleList': { sent: object; answered: (UserFeature)[] }
'/api/ModuleAction/GetHomeModuleList': { sent: object; answered: (UserFeature)[] }
'/api/ModuleAction/SaveCommonModule': { sent: CommonModule; answered: unknown }
'/api/Shop/SaveMerchantInfo': { sent: { name: string }; answered: unknown }
'/api/ShopUser/UpdateUserClientId': { sent: typeof data; answered: unknown }
}
}
declare module 'operations/warehouse' {
import type { GoodListQuery, StockedWarehouse } from '@/models/good/list'
import type { TagMoveQuery } from '@/models/good/tag'
import type { LetteredList } from '@/models/lettered-list'
import type { DepartmentNode, DepartmentRow, Employee } from '@/models/organisation'
import type {
  Warehouse,
  WarehouseChoice,
  WarehouseDetail,
  WarehouseQuery,
  WarehouseRow,
  WarehouseStaff,
} from '@/models/warehouse'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
// The body of GetWarehouseVisible. shopIds and belongShop are separate and both required, so the
// shop a warehouse belongs to isn't taken from the list. deptId and warehousesCode may be left
// out, while userName has to be sent even if nobody is searched for. warehousesCode has its plural
// in the wrong place for a single value, but it is the key that is sent.
interface WarehouseLevel {
  shopIds: string[]
  deptId?: string
  userName: string
  belongShop: string
  warehousesCode?: string
}
// Adding and saving share the type Warehouse, and the details answer another one, WarehouseDetail.
// GetWarehouseChoiceListV2 takes status and isAll at the top level; GetWarehouseSelectList wants
// them inside param, beside the filter for goods, and allows no isAll but 2. The last two
// operations promise their list, so no fallback is needed, whereas both lists of
// GetVisibleUserInfo may be missing. status is fixed to 0 in both choices, so another status
// doesn't compile.
export interface Operations {
'/api/Warehouse/GetWarehouseList': { sent: Paging & WarehouseQuery; answered: PageData<WarehouseRow> }
'/api/Warehouse/GetVisibleUserInfo': { sent: WithId; answered: { userList?: Employee[]; deptList?: DepartmentRow[] } }
'/api/Warehouse/GetVisibleUserList': { sent: WithId & { belongShop: string }; answered: WarehouseStaff }
'/api/Warehouse/AddWarehouseInfo': { sent: Warehouse; answered: unknown }
'/api/Warehouse/SaveWarehouseInfo': { sent: Warehouse; answered: unknown }
'/api/Warehouse/DelWarehouseInfoById': { sent: WithId; answered: unknown }
'/api/Warehouse/GetWarehouseDetails': { sent: WithId; answered: WarehouseDetail }
'/api/Warehouse/GetWarehouseVisible': { sent: WarehouseLevel; answered: DepartmentNode }
'/api/Warehouse/GetWarehouseChoiceListV2': { sent: { status: 0; isAll?: 1 | 2 }; answered: LetteredList<WarehouseChoice> }
'/api/Warehouse/GetWarehouseSelectList': { sent: Partial<Paging> & GoodListQuery & { param: { status: 0; isAll: 2 } }; answered: { list: StockedWarehouse[] } }
'/api/Warehouse/GetTagMoveWarehouseList': { sent: Partial<Paging> & TagMoveQuery; answered: { list: StockedWarehouse[] } }
}
}
/**
 * Brings the modules above together under one name. Each of them exports a type called Operations,
 * so plain imports would clash and need a new name apiece; import types refer to them in place.
 * They vanish when compiled and load nothing.
 */
declare module 'operations' {
// The keys are the paths of the joined modules together. A module missing from this chain makes
// Sent refuse its paths, so a new one has to be added here. Where a path is declared twice, as
// GetProductDataList is in good and inventory, the two entries are intersected: alike they change
// nothing, but if one asked for a string and the other for a number, that field would become never
// and no body would fit. Looked up through Sent, EnableGift gives an id with a status of 1 or 2.
export type Declared = import('operations/after-sale').Operations & import('operations/allocation').Operations & import('operations/auth').Operations & import('operations/authenticate').Operations & import('operations/b2b').Operations & import('operations/chat').Operations & import('operations/check-market').Operations & import('operations/check-price').Operations & import('operations/common').Operations & import('operations/customer-operate').Operations & import('operations/customer').Operations & import('operations/daily-ie').Operations & import('operations/fen').Operations & import('operations/gathering').Operations & import('operations/good').Operations & import('operations/im').Operations & import('operations/inventory').Operations & import('operations/maintain').Operations & import('operations/order').Operations & import('operations/organisation').Operations & import('operations/print').Operations & import('operations/record').Operations & import('operations/statement').Operations & import('operations/user').Operations & import('operations/warehouse').Operations
/** What an operation is sent. */
export type Sent<Path extends keyof Declared> = Declared[Path]['sent']
}
