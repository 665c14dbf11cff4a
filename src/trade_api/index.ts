// What trading offers to the other areas.
export { BotTriggerPriceType, SlippageType, StrategySignalType } from './botTerms';
export { ShareRatioUtils } from './sharing/sharedBots';
export { useTradeAPI } from './useTradeAPI';
