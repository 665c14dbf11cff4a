// Lists the simulated services for trading and balances.

import type { Service } from '../../core/service';
import { futuresRulesServices } from '../../futures/futuresRules';
import { futuresServices } from '../../futures/futuresService';
import { futuresSwitches } from '../../futures/futuresSwitches';
import { trialFundService } from '../../futures/trialFunds';
import { bonusServices } from '../../rewards/bonuses/bonusServices';
import { arbitrageService } from './arbitrageService';
import { balanceService } from './balanceService';
import { botService, olderBotService } from './botService';
import { chartService } from './chartService';
import { customizationService } from './customizationService';
import { depositService } from './depositService';
import { exchangeSwitches } from './exchangeSwitches';
import { formService } from './formService';
import { lateBalanceSwitch } from './lateBalances';
import { orderGroupService } from './orderGroupService';
import { outsideMarketServices } from './outsideMarketService';
import { copyServices } from './published/copyService';
import { lockFundFileService } from './published/lockFundFile';
import { publishedServices } from './published/publishedService';
import { rankingService } from './published/rankingService';
import { sharingServices } from './published/sharingService';
import { signalService } from './published/signalService';
import { riskLessService } from './riskLess';
import { spotOneClickService } from './spotOneClickService';
import { spotService } from './spotService';
import { accountStreamService } from './streamService';
import { botSuggestionService, suggestionService } from './suggestionService';
import { userCountService } from './userCounts';

/** Services for trading and balances, in any order. `sandbox/services.ts` lists all others. "Switches" simulate rare events. */
export const exchangeServices: Service[] = [
  accountStreamService,
  arbitrageService,
  balanceService,
  ...bonusServices,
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
  lateBalanceSwitch,
  lockFundFileService,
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
