import type { Service } from './core/service';
import { quotationService } from './market/quotationService';
import { timeService } from './time/timeService';
import { webService } from './web/webService';

/** Every server of the sandbox exchange. */
export const services: Service[] = [quotationService, timeService, webService];
