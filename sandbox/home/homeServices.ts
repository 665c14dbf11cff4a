import type { Service } from '../core/service';
import { couponServices } from './couponService';
import { homeRankingService } from './homeRankingService';
import { offerServices } from './offerServices';
import { predictionService } from './predictionService';
import { shortcutService } from './shortcutService';

/** What only the home page asks for. */
export const homeServices: Service[] = [
  ...couponServices,
  homeRankingService,
  ...offerServices,
  predictionService,
  shortcutService,
];
