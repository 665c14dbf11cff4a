// Lists the simulated services of the wallet.

import type { Service } from '../core/service';
import { assetServices } from './assets/assetServices';
import { fiatServices } from './fiat/fiatServices';
import { noticeServices } from './notices';
import { verificationService, verificationSwitch } from './verificationServices';
import { vipServices } from './vip';
import { walletService } from './walletService';
import { walletSwitches } from './walletSwitches';

/** All services of the wallet. "Switches" belong to the sandbox itself: tests change its state with them. */
export const walletServices: Service[] = [
  ...assetServices,
  ...fiatServices,
  ...noticeServices,
  ...vipServices,
  verificationService,
  verificationSwitch,
  walletService,
  walletSwitches,
];
