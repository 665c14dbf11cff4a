/*
 * Registers the earn area with the app: which pages it has, how each is loaded, what runs at its
 * start, which tab it fills and which pages links can open. Page names are the keys that tie this
 * together: `routes` maps each one to a loader, the type declaration publishes the same map to the
 * rest of the program, and `deepLinks` lists the names that links may use. Screens are imported
 * inside functions, so their code is fetched when a loader is called, not when this module is
 * evaluated.
 */
import { defineArea } from '@/base/route/defineArea';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { userChange$ } from '@/network/user/userChange';

/**
 * One loader under several names is enough because the page's module is evaluated once, whichever
 * name asks for it first.
 */
const productPage = () => import('./screens/product/EarnProductPage');

/**
 * Links to the names that share this loader carry `product_id`, while those of `productPage` carry
 * `productId`. The spellings aren't interchangeable.
 */
const managedPage = () => import('./screens/dual/managed/ManagedDetailPage');

/**
 * Has no type annotation, so that `typeof routes` below keeps the exact page names and the type of
 * each loader. A page that is renamed here needs the same new name in `deepLinks`.
 */
const routes = {
  // Four names for the same page: existing links use them, and each name selects a kind of product.
  FMDetailPage: productPage,
  FMStakingDetailPage: productPage,
  FSArbitrageV2Deposit: productPage,
  BitfinexDepositPage: productPage,
  // An empty list in `deepLinks`, as for this page, still lets links open it, just without
  // parameters. A missing entry is different: see `DualStrategyAmountPage`.
  EarnOverviewPage: () => import('./screens/overview/EarnOverviewPage'),
  FMProfitRecordDetailPage: () => import('./screens/records/FMProfitRecordDetailPage'),
  FSAResultPage: () => import('./screens/product/FSAResultPage'),
  FSABonusCouponCenterPage: () => import('./screens/coupons/FSABonusCouponCenterPage'),
  FSABonusCouponHistoryPage: () => import('./screens/coupons/FSABonusCouponHistoryPage'),
  StructuredLendOrderPage: () => import('./screens/lending/StructuredLendOrderPage'),
  SLendHistoryOrderPage: () => import('./screens/lending/SLendHistoryOrderPage'),
  DualStrategyPage: () => import('./screens/dual/create/DualStrategyPage'),
  // Neither this page nor `DualStrategyConfirmPage` has an entry in `deepLinks`. Of the strategy
  // pages, only `DualStrategyPage` is listed there.
  DualStrategyAmountPage: () => import('./screens/dual/create/DualStrategyAmountPage'),
  DualStrategyConfirmPage: () => import('./screens/dual/create/DualStrategyConfirmPage'),
  DualCoinFMDetails: () => import('./screens/dual/orders/detail/DualCoinFMDetails'),
  SLendOrderDetailPage: () => import('./screens/lending/SLendOrderDetailPage'),
  FSACompositeProductInvestPage: () => import('./screens/composite/FSACompositeProductInvestPage'),
  FSACompositeProductRedeemSelectPage: () =>
    import('./screens/composite/FSACompositeProductRedeemSelectPage'),
  FSACompositeProductRedeemConfirmPage: () =>
    import('./screens/composite/FSACompositeProductRedeemConfirmPage'),
  FSACompositeProductChangePortfolioConfirmPage: () =>
    import('./screens/composite/FSACompositeProductChangePortfolioConfirmPage'),
  DualCoinFMProductList: () => import('./screens/dual/products/DualCoinFMProductList'),
  DualCoinProductSearch: () => import('./screens/dual/products/DualCoinProductSearch'),
  DualIntroPage: () => import('./screens/dual/products/about/DualIntroPage'),
  DualInvestExam: () => import('./screens/dual/products/about/DualInvestExam'),
  DCFMUltraHighAPRProducts: () => import('./screens/dual/offers/DCFMUltraHighAPRProducts'),
  ManagedDualProducts: () => import('./screens/dual/offers/ManagedDualProducts'),
  // Also without an entry in `deepLinks`, unlike `DualCoinFMDetails` from the same folder.
  DCFMRefundDetail: () => import('./screens/dual/orders/detail/DCFMRefundDetail'),
  DCFMTrialFundPage: () => import('./screens/dual/trial/DCFMTrialFundPage'),
  // Two names for the same page: each selects a kind of managed product.
  DualInvestDetailPage: managedPage,
  DualEntrustDetailPage: managedPage,
};

/**
 * Merges into the interface of the other module and exists only for the type checker. New entries
 * in `routes` show up here by themselves.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    earn: typeof routes;
  }
}

/**
 * `ARBITRAGE` is a tab and not a key of `routes`, yet it has an entry in `deepLinks` too. The
 * subscription is wrapped in a function, so evaluating this module doesn't subscribe yet.
 */
export const earnArea = defineArea({
  name: 'earn',
  routes,
  // Removes the pair selected for cycle bots. The module that reads it may not be loaded when the user changes.
  start: [
    () => userChange$.subscribe(() => StorageUtils.remove(LocalStorageKey.KEY_SELECTED_FINANCIAL_SYMBOL)),
  ],
  // All earn products, despite the name.
  tabs: { ARBITRAGE: () => import('./screens/tab/EarnTab') },
  // Pages that links can open, with the parameters that these may set.
  deepLinks: {
    ARBITRAGE: ['screen', 'product_id', 'card_type'],
    FMDetailPage: ['productId'],
    FMStakingDetailPage: ['productId'],
    FSArbitrageV2Deposit: ['productId'],
    BitfinexDepositPage: ['productId'],
    FMProfitRecordDetailPage: ['tag', 'productId', 'timestamp'],
    EarnOverviewPage: [],
    DualCoinFMProductList: ['base', 'quote'],
    DualCoinProductSearch: [],
    DualIntroPage: ['product_id'],
    DualInvestExam: [],
    DCFMUltraHighAPRProducts: [],
    ManagedDualProducts: [],
    FSAResultPage: ['productId'],
    FSABonusCouponCenterPage: [],
    FSABonusCouponHistoryPage: [],
    FSACompositeProductInvestPage: ['productId'],
    FSACompositeProductRedeemSelectPage: ['productId', 'pageType'],
    // Links can't choose which parts to redeem: the user does that in the app.
    FSACompositeProductRedeemConfirmPage: ['productId'],
    FSACompositeProductChangePortfolioConfirmPage: ['productId'],
    StructuredLendOrderPage: [],
    SLendHistoryOrderPage: [],
    SLendOrderDetailPage: ['order_id'],
    DualCoinFMDetails: ['base', 'client_dual_id', 'hm_order_id'],
    DCFMTrialFundPage: ['from'],
    DualInvestDetailPage: ['product_id'],
    DualEntrustDetailPage: ['product_id'],
    DualStrategyPage: ['kind', 'base', 'quote', 'currency', 'side'],
  },
});
