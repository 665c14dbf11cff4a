import type { Service } from './core/service';
import { catalogueServices } from './catalogue/catalogueServices';
import { collectService } from './collect/collectService';
import { configService } from './config/configService';
import { echoService } from './echo/echoService';
import { filesService } from './files/filesService';
import { iconService } from './icons/iconService';
import { klineService } from './kline/klineService';
import { marketServices } from './market/marketServices';
import { reminderService } from './reminders/reminderService';
import { timeService } from './time/timeService';
import { webService } from './web/webService';
import { fingerprintService, reportService } from './report/reportService';

/** Every server of the sandbox exchange. */
export const services: Service[] = [
  ...catalogueServices,
  collectService,
  configService,
  echoService,
  filesService,
  fingerprintService,
  iconService,
  klineService,
  ...marketServices,
  reminderService,
  reportService,
  timeService,
  webService,
];
