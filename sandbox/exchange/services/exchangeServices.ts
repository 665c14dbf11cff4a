import type { Service } from '../../core/service';
import { balanceService } from './balanceService';
import { bonusService } from './bonuses';
import { botService, olderBotService } from './botService';
import { exchangeSwitches } from './exchangeSwitches';
import { chartService } from './chartService';
import { copyServices } from './copyService';
import { customizationService } from './customizationService';
import { depositService } from './depositService';
import { formService } from './formService';
import { futuresRulesServices } from './futuresRules';
import { futuresServices } from './futuresService';
import { futuresSwitches } from './futuresSwitches';
import { lockFundFileService } from './lockFundFile';
import { messageServices } from './messageService';
import { orderGroupService } from './orderGroupService';
import { outsideMarketServices } from './outsideMarketService';
import { publishedServices } from './publishedService';
import { rankingService } from './rankingService';
import { riskLessService } from './riskLess';
import { sharingServices } from './sharingService';
import { signalService } from './signalService';
import { spotOneClickService } from './spotOneClickService';
import { spotService } from './spotService';
import { accountStreamService } from './streamService';
import { botSuggestionService, suggestionService } from './suggestionService';
import { trialFundService } from './trialFunds';
import { userCountService } from './userCounts';

/** All servers through which the exchange is reached. */
export const exchangeServices: Service[] = [
  accountStreamService,
  balanceService,
  bonusService,
  botService,
  olderBotService,
  exchangeSwitches,
  chartService,
  ...copyServices,
  customizationService,
  depositService,
  formService,
  ...futuresRulesServices,
  ...futuresServices,
  futuresSwitches,
  lockFundFileService,
  ...messageServices,
  orderGroupService,
  ...outsideMarketServices,
  ...publishedServices,
  rankingService,
  riskLessService,
  ...sharingServices,
  signalService,
  spotOneClickService,
  spotService,
  suggestionService,
  botSuggestionService,
  trialFundService,
  userCountService,
];
