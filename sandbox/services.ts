import { accountService } from './account/accountService';
import { accountCodeService, mailBoxService, transactionCodeService } from './account/codeServices';
import { activityServices } from './activity/activityService';
import { cardServices } from './card/cardServices';
import { catalogueServices } from './catalogue/catalogueServices';
import { coinCapService } from './coinCap/coinCapService';
import { communityServices } from './community/communityServices';
import { configService } from './config/configService';
import { moveService } from './config/moveService';
import type { Service } from './core/service';
import { profitLineService } from './earn/dual/dualProfits';
import { dualFileService } from './earn/dual/services/dualFileService';
import { dualPermissionSwitch } from './earn/dual/services/dualManagedAnswers';
import { dualService } from './earn/dual/services/dualService';
import { lendingService } from './earn/lending/lendingService';
import { arbitrageSharesService, earnOverviewService } from './earn/overviewService';
import { fixedDepositService } from './earn/staking/fixedDepositService';
import { stakingServices } from './earn/staking/stakingService';
import { echoService } from './echo/echoService';
import { exchangeServices } from './exchange/services/exchangeServices';
import { filesService } from './files/filesService';
import { homeServices } from './home/homeServices';
import { iconService } from './icons/iconService';
import { faceCheckService, unbindByPhotoService } from './identity/identityServices';
import { ipService } from './ip/ipService';
import { dayLineService, klineService } from './kline/klineService';
import { listingService } from './listing/listingService';
import { maintenanceServices } from './maintenance/maintenanceServices';
import { marketServices } from './market/marketServices';
import { onchainServices } from './onchain/onchainServices';
import { outsideServices } from './outside/outsideServices';
import { redPacketServices } from './redPackets/redPacketServices';
import { reminderService } from './reminders/reminderService';
import { fingerprintService, reportService } from './report/reportService';
import { strategyService } from './search/strategyService';
import { supportServices } from './support/supportServices';
import { timeService } from './time/timeService';
import { securityServices } from './user/securityService';
import { userServices } from './user/userServices';
import { walletServices } from './wallet/walletServices';
import { chartPageService } from './web/chartPage';
import { shareServices } from './web/shareService';
import { webService } from './web/webService';

/** Every server of the sandbox exchange. */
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
  ...securityServices,
  ...userServices,
  faceCheckService,
  unbindByPhotoService,
  ...walletServices,
  chartPageService,
  ...shareServices,
  webService,
];
