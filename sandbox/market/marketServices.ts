// Lists the simulated services with market prices.

import type { Service } from '../core/service';
import { fundingRateService, openPriceService } from './priceServices';
import { priceSwitch } from './priceSwitch';
import { quotationService, quotationServiceV2 } from './quotationService';

/**
 * `openPriceService` and `fundingRateService` only read from the market passed to `register`,
 * whereas `priceSwitch` changes its prices, from the next second on.
 */
export const marketServices: Service[] = [
  quotationService,
  quotationServiceV2,
  openPriceService,
  fundingRateService,
  priceSwitch,
];
