// What futures offer to other areas.

export { useAllAssetMarginInfo, useAssetMarginInfo } from './account/assetMarginInfo';
export { getTradeBasePriceType } from './account/basePriceType';
export { getPositionModeObservable } from './account/positionMode';
export { isMultiSymbol } from './account/symbolModes';
export { getTPSLErrorStringId } from './exit/checkExit';
export { isTrendOrderTriggered } from './exit/trendOrders';
export { useHedgeGridTPSLParams } from './exit/useTPSLParams';
export { SF_ORDER_TAG } from './oneClick/SimpleFuturesUtils';
export { FuturesDurationReporter } from './order/durationReporter';
export { copyOrderParams } from './order/shareOrder';
export { mergeTimeRange, useClosePositionInfo, usePositionTradingFeeSum } from './records/positionRecords';
export { useFundingFeeRecord, useTradeCashflow, useTrialRecord } from './records/recordLists';
export { useCurrentUserTradesSubject } from './records/userTrades';
export { FutureManualAnalytics } from './terms/analytics';
export {
  BBO_TAG,
  PRESET_TIERS,
  buildTierFromOrder,
  getBBOTierLabel,
  isBBOChaseOrder,
  isBBOOrder,
  isSameTier,
} from './terms/bboTiers';
export {
  EPreferenceKey,
  EPreferenceProfitMode,
  TransferReason,
  isStableCoin,
  type BonusType,
} from './terms/funds';
export { QueryOrderMode } from './terms/orders';
export { useTrialUsedDetails } from './trialFund/trialBalance';
export { RedeemErrorCode } from './trialFund/trialRules';
export { BonusAPI, useBonus } from './trialFund/useBonus';
