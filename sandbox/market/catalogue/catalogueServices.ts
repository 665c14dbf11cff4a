import { coinService } from './coinService';
import { menuService } from './menuService';
import { pairService } from './pairService';
import { liveTickerService, tickerService } from './tickerService';

/** Data of pairs and coins. */
export const catalogueServices = [coinService, menuService, pairService, tickerService, liveTickerService];
