import type { Service } from './core/service';
import { configService } from './config/configService';
import { echoService } from './echo/echoService';
import { filesService } from './files/filesService';
import { quotationService } from './market/quotationService';
import { reportService } from './report/reportService';
import { timeService } from './time/timeService';
import { webService } from './web/webService';

/** Every server of the sandbox exchange. */
export const services: Service[] = [
  configService,
  echoService,
  filesService,
  quotationService,
  reportService,
  timeService,
  webService,
];
