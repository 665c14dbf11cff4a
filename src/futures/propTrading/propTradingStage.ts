import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';

/** The stage of prop trading that the user is at. */
export const propTradingStage = { key: ['propTradingStage'], ask: OneClickAPI.getStage };
