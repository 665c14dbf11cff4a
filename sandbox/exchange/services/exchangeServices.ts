import type { Service } from '../../core/service';
import { botService, olderBotService } from './botService';
import { spotService } from './spotService';
import { accountStreamService } from './streamService';

/** All servers through which the exchange is reached. */
export const exchangeServices: Service[] = [accountStreamService, botService, olderBotService, spotService];
