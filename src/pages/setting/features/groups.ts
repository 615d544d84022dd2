/*
 * Builds the table of the settings pages, grouped by the part of the business they concern. Each
 * entry is made by featureEntry, which adds the general settings right to the page's own, and some
 * carry a description with a picture made by tipDescription. The table only names the rights; it
 * doesn't check them.
 */
import type { PermissionCode } from '@/models/rights'
import type { Description } from '@/utils/dialogs'
import type { PagePath } from '@/shell'

/**
 * One link to a settings page. The path is typed as PagePath, so a page that doesn't exist is
 * refused when the types are checked.
 */
interface FeatureEntry {
  name: string
  path: PagePath
  /** The rights that the page needs, all of them. */
  permission: PermissionCode[]
  /** The feature's description. */
  labels?: Description
}

/**
 * Puts 'sysconfig_set' before the given right, so no entry can leave it out. For 'sale_order' the
 * permission becomes ['sysconfig_set', 'sale_order'], and the user needs both.
 */
const featureEntry = (name: string, path: PagePath, right: PermissionCode, labels?: Description): FeatureEntry => ({
  name,
  path,
  permission: ['sysconfig_set', right],
  labels,
})
/**
 * Makes a description with a single paragraph, hence the fixed id 1. The picture is given as a
 * bare file name: 'tl7' becomes /static/images/tip-label/tl7.png, so the file must be a PNG in
 * that folder.
 */
const tipDescription = (title: string, text: string, picture: string): Description => ({
  title,
  descriptions: [{ id: 1, name: text }],
  imgUrl: `/static/images/tip-label/${picture}.png`,
})

/** The settings of a merchant, by the area that they belong to. */
export const groups: { id: number; name: string; children: FeatureEntry[] }[] = [
  {
    id: 1,
    name: '商品相关功能配置',
    children: [
      featureEntry('商品超期设置', 'pages/good/exceed/exceed-set', 'products_manage'),
      featureEntry('商品附件管理', 'pages/good/accessory/list', 'products_manage'),
      featureEntry('鉴定机构管理', 'pages/authenticate/organization/list', 'products_identify_manage'),
      featureEntry('鉴定移库设置', 'pages/authenticate/move-setting/move-setting', 'products_identify_manage'),
      featureEntry('养护项目管理', 'pages/curing/more/project-manager', 'products_maintain_manage'),
      featureEntry('养护机构管理', 'pages/curing/more/organization-manager', 'products_maintain_manage'),
      featureEntry('养护移库设置', 'pages/curing/more/transfer-warehouse', 'products_maintain_manage'),
    ],
  },
  {
    id: 2,
    name: '销售相关功能配置',
    children: [featureEntry('销售途径管理', 'pages/sell/sale-channel/list', 'sale_order')],
  },
  {
    id: 3,
    name: '客户相关功能配置',
    children: [
      featureEntry('客户来源管理', 'pages/customer/source/list', 'sale_customer'),
      featureEntry(
        '客户标签管理',
        'pages/customer/label/list',
        'sale_customer',
        tipDescription('客户标签', '维护店铺统一客户标签，可用于表示客户特点，有针对性的进行营销', 'tl7'),
      ),
      featureEntry(
        '跟进类型管理',
        'pages/customer/follow-type/list',
        'sale_customer',
        tipDescription('跟进类型', '用于添加客户跟进记录时的类型选择，可自行添加/管理跟进类型', 'tl8'),
      ),
      featureEntry(
        '客户分析设置',
        'pages/setting/customer/analysis-setting',
        'sale_customer',
        tipDescription(
          '客户分析',
          '根据消费/寄卖/跟进三个维度的规则设置自行计算，便于了解与把握客户情况，制定下一步业务及维护策略',
          'tl9',
        ),
      ),
    ],
  },
  {
    id: 4,
    name: '其他相关功能配置',
    children: [
      featureEntry('收支分类管理', 'pages/daily-ie/category/list', 'sale_daily_payments'),
      featureEntry('账户类型管理', 'pages/settlement-account/account-type/list', 'finance_account'),
    ],
  },
]
