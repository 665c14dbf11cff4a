// Lists the simulated services of the home page.

import type { Service } from '../core/service';
import { couponServices } from './couponService';
import { homeRankingService } from './homeRankingService';
import { offerServices } from './offerServices';
import { predictionService } from './predictionService';
import { shortcutService } from './shortcutService';

/** Services that only the home page uses. */
export const homeServices: Service[] = [
  ...couponServices,
  homeRankingService,
  ...offerServices,
  predictionService,
  shortcutService,
];
