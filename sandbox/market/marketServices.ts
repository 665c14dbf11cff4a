import type { Service } from '../core/service';
import { fundingRateService, openPriceService } from './priceServices';
import { priceSwitch } from './priceSwitch';
import { quotationService, quotationServiceV2 } from './quotationService';

/** Services with market prices. */
export const marketServices: Service[] = [
  quotationService,
  quotationServiceV2,
  openPriceService,
  fundingRateService,
  priceSwitch,
];
