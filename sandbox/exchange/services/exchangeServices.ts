import type { Service } from '../../core/service';
import { balanceService } from './balanceService';
import { botService, olderBotService } from './botService';
import { futuresService } from './futuresService';
import { spotService } from './spotService';
import { accountStreamService } from './streamService';

/** All servers through which the exchange is reached. */
export const exchangeServices: Service[] = [
  accountStreamService,
  balanceService,
  botService,
  olderBotService,
  futuresService,
  spotService,
];
