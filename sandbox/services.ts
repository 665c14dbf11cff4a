// Lists all services of the simulated exchange.

import { accountService } from './account/accountService';
import { accountCodeService, mailBoxService, transactionCodeService } from './account/codeServices';
import { faceCheckService, unbindByPhotoService } from './account/identityServices';
import { outsideServices } from './account/outside/outsideServices';
import { profileServices } from './account/profileServices';
import { userServices } from './account/userServices';
import { configService } from './app/configService';
import { echoService } from './app/echoService';
import { filesService } from './app/filesService';
import { ipService } from './app/ipService';
import { maintenanceServices } from './app/maintenanceServices';
import { moveService } from './app/moveService';
import { fingerprintService, reportService } from './app/reportService';
import { timeService } from './app/timeService';
import { webService } from './app/webService';
import { cardServices } from './card/cardServices';
import { chartPageService } from './community/chartPage';
import { communityServices } from './community/communityServices';
import type { Service } from './core/service';
import { profitLineService } from './earn/dual/dualProfits';
import { dualFileService } from './earn/dual/services/dualFileService';
import { dualPermissionSwitch } from './earn/dual/services/dualManagedRoutes';
import { dualService } from './earn/dual/services/dualService';
import { lendingService } from './earn/lending/lendingService';
import { arbitrageSharesService, earnOverviewService } from './earn/overviewService';
import { fixedDepositService } from './earn/staking/fixedDepositService';
import { stakingServices } from './earn/staking/stakingService';
import { exchangeServices } from './exchange/services/exchangeServices';
import { strategyService } from './exchange/services/strategyService';
import { activityServices } from './home/activityService';
import { homeServices } from './home/homeServices';
import { iconService } from './icons/iconService';
import { catalogueServices } from './market/catalogue/catalogueServices';
import { listingService } from './market/catalogue/listingService';
import { coinCapService } from './market/coinCapService';
import { dayLineService, klineService } from './market/klineService';
import { marketServices } from './market/marketServices';
import { reminderService } from './market/reminders/reminderService';
import { onchainServices } from './onchain/onchainServices';
import { redPacketServices } from './rewards/redPackets/redPacketServices';
import { supportServices } from './settings/support/supportServices';
import { shareServices } from './share/shareService';
import { walletServices } from './wallet/walletServices';

/** All services of the sandbox exchange, in any order. "Switches" change the state of the sandbox itself, for tests. */
export const services: Service[] = [
  accountService,
  accountCodeService,
  transactionCodeService,
  mailBoxService,
  ...activityServices,
  ...cardServices,
  ...catalogueServices,
  coinCapService,
  ...communityServices,
  configService,
  moveService,
  echoService,
  ...exchangeServices,
  ...stakingServices,
  filesService,
  fingerprintService,
  ...homeServices,
  iconService,
  ipService,
  klineService,
  dayLineService,
  dualFileService,
  dualService,
  dualPermissionSwitch,
  fixedDepositService,
  lendingService,
  profitLineService,
  earnOverviewService,
  arbitrageSharesService,
  listingService,
  ...maintenanceServices,
  ...marketServices,
  ...onchainServices,
  ...redPacketServices,
  reminderService,
  reportService,
  strategyService,
  ...supportServices,
  timeService,
  ...outsideServices,
  ...profileServices,
  ...userServices,
  faceCheckService,
  unbindByPhotoService,
  ...walletServices,
  chartPageService,
  ...shareServices,
  webService,
];
