import { SimpleFuturesAPI } from '../oneClick/SimpleFuturesAPI';

/** The stage of prop trading that the user is at. */
export const propTradingStage = { key: ['propTradingStage'], ask: SimpleFuturesAPI.getStage };
