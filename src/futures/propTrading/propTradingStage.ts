import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';

/** The user's current prop-trading stage. */
export const propTradingStage = { key: ['propTradingStage'], queryFn: OneClickAPI.getStage };
