// What earn offers to the other areas, and to the pages of dual investments.
export {
  calcProductAnnualized,
  dualCoinFMVipProductToVo,
  filterProduct,
  getRemainingDays,
  isUserFirstActivity,
} from './dual/products/annualized';
export { useBTDCalculatedData, useCalculatedData } from './dual/auto/autoCards';
export {
  getBCApyValue,
  getBCBaseHolding,
  getBCOrderProfit,
  getCurrentArbitrage,
  useAutoCycleRedeemProfit,
  useDCAutoRedeemProfit,
} from './dual/auto/autoFigures';
export { useOriginOrderFromBot, useOriginOrdersFromBot } from './dual/auto/autoHooks';
export { BCBotApi, DCAutoApi } from './dual/auto/autoRequests';
export {
  getBCEndTime,
  isBBAutoCycleOrder,
  isDCAutoOrder,
  isDCManualOrder,
  isDualOrder,
  isTakeProfitOrSellOrder,
  useClosedReason,
  isRestartable,
} from './dual/auto/autoState';
export {
  BillTransactionState,
  DCAutoOrderSubState,
  DCAutoOrderType,
  DCAutoPrepareState,
  DCAutoStrategyState,
  DCAutoSubOrderType,
  DCTransferType,
  OrderReinvestState,
  ProfitTakingMode,
  PURCHASE_METHOD,
  StructuredCopyOrderType,
  TradeCycleType,
  TrueDCAutoStrategyState,
} from './dual/auto/autoTerms';
export {
  ESGOODCOUNT,
  ESLISTCOUNT,
  LEVEL1COUNT,
  selectDefaultProducts,
  selectDefaultTakeProfitProducts,
} from './dual/products/chooseProduct';
export { calculateDCFMReturnForOrder } from './dual/orders/comesBack';
export { useManualRedeemProfit } from './dual/orders/cycle';
export { DCMV2 } from './dual/DCMV2';
export {
  DualCoinMgrAPI,
  DualCoinMgrPermission,
  DualInvestStatus,
  SettlementStatus,
} from './dual/DualCoinMgrAPI';
export { useFilterProductList, useUltraHighAPRTitle } from './dual/products/firstInvestment';
export { fixPriceApi } from './dual/products/fixPrice';
export { useDualIndexesPrices, useDualIndexPrice } from './dual/products/indexPrices';
export { getDualOrderConvertInfo, getDualOrderInvestInfo } from './dual/orders/orderInfo';
export { useDualPolyline } from './dual/products/priceLine';
export { tryParseProductId } from './dual/products/productId';
export {
  filterAnnualRates,
  getAppropriateQuote,
  selectTrikeAndDate,
  useGroupExpireTimeDualCoinProducts,
} from './dual/products/productRules';
export {
  dualShowProducts,
  getDualCoinPriceData,
  highAPRProducts,
  refreshDualStructureOrderOnList,
  useDualCoinPrice,
  useDualCoinProducts,
} from './dual/questions';
export { isOrderEarlyRedeemable, useDCManualRedeemProcessor } from './dual/orders/redeemEarly';
export { useDCFMShareUrl } from './dual/shareUrl';
export {
  ConfigPath,
  getBBbuyAndSellCycleBotConfig,
  getBuyAndSellCycleBotConfig,
  getBuyTheDipConfig,
  getCoverGainConfig,
  LocalConfigData,
} from './dual/auto/strategyConfig';
export {
  DualCoinType,
  DualInvestmentStatus,
  DualInvestTag,
  DualOrderRedeemState,
  DualSettlementStatus,
  DualStructureCateType,
  DualStructureOrderType,
} from './dual/terms';
