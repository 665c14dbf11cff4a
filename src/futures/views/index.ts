// What futures let other areas draw.

export { useCheckFutureEnableReplacePage } from './futuresGate';
export { ChartsConfigContext, SFReportContext } from './pageContexts';
export { useSFSymbolInContext, useSelectFutureTabSymbol } from './selectedSymbols';
export { useLeverageStuck } from './useLeverageStuck';
export { useMultiAssetMarginToCross } from './useMultiAssetMarginToCross';
export { CMPriceTip, useSingleAlert } from './CMPriceTip';
export { SubscriptNumber, useAllSubjects, useReportInContext } from './oneClickPage';
