import type { Service } from '../core/service';
import { referralServices } from '../referrals/referralServices';
import { favouritesService } from './favouritesService';
import { kycLevelsService, kycService } from './kycService';
import { apiKeyService, avatarService, whiteListService, whiteListSwitch } from './profileServices';
import { qrSignInService } from './qrSignInService';
import { rebateService } from './rebateService';

/** What the exchange knows of a user beside the account itself. */
export const userServices: Service[] = [
  apiKeyService,
  avatarService,
  favouritesService,
  kycLevelsService,
  kycService,
  qrSignInService,
  rebateService,
  ...referralServices,
  whiteListService,
  whiteListSwitch,
];
