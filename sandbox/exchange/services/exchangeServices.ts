import type { Service } from '../../core/service';
import { balanceService } from './balanceService';
import { botService, olderBotService } from './botService';
import { copyService } from './copyService';
import { depositService } from './depositService';
import { formService } from './formService';
import { futuresService } from './futuresService';
import { outsideMarketService } from './outsideMarketService';
import { signalService } from './signalService';
import { spotService } from './spotService';
import { accountStreamService } from './streamService';
import { gridSuggestionService, suggestionService } from './suggestionService';

/** All servers through which the exchange is reached. */
export const exchangeServices: Service[] = [
  accountStreamService,
  balanceService,
  botService,
  olderBotService,
  copyService,
  depositService,
  formService,
  futuresService,
  outsideMarketService,
  signalService,
  spotService,
  suggestionService,
  gridSuggestionService,
];
