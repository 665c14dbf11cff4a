// Lists the simulated services for pairs and coins.

import { coinService } from './coinService';
import { menuService } from './menuService';
import { pairService } from './pairService';
import { liveTickerService, tickerService } from './tickerService';

export const catalogueServices = [coinService, menuService, pairService, tickerService, liveTickerService];
