// What areas that are still to come need of trading. Whoever needs something of it imports the file itself.

export { StrategySignalType } from './botTerms';
export { ShareRatioUtils } from './sharing/sharedBots';
export { useTradeAPI } from './useTradeAPI';
