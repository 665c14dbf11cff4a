import { coinService } from './coinService';
import { menuService } from './menuService';
import { pairService } from './pairService';
import { liveTickerService, tickerService } from './tickerService';

/** Everything that tells which pairs and coins there are. */
export const catalogueServices = [coinService, menuService, pairService, tickerService, liveTickerService];
