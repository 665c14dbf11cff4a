import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';

/**
 * Query for the user's current stage of prop trading, where users trade with funds of the exchange: first in a demo currency, then
 * with real money.
 */
export const propTradingStage = { key: ['propTradingStage'], queryFn: OneClickAPI.getStage };
