// Lists the simulated services for user data.

import type { Service } from '../core/service';
import { referralServices } from '../rewards/referrals/referralServices';
import { apiKeyService, whiteListService, whiteListSwitch } from './accessServices';
import { favouritesService } from './favouritesService';
import { kycLevelsService, kycService } from './kycService';
import { qrSignInService } from './qrSignInService';
import { rebateService } from './rebateService';

/** User data besides the account itself, such as favourites, verification and referrals. */
export const userServices: Service[] = [
  apiKeyService,
  favouritesService,
  kycLevelsService,
  kycService,
  qrSignInService,
  rebateService,
  ...referralServices,
  // These lists unlock features for some users. They have nothing to do with withdrawal addresses.
  whiteListService,
  whiteListSwitch,
];
