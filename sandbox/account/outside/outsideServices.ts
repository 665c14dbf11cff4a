// Lists the simulated services for external sign-ins.

import type { Service } from '../../core/service';
import { keyService } from './keyService';
import { outsideAccountService } from './outsideAccountService';
import { googleService, shortLinkService, telegramService } from './providerServices';

/** Sign-in with external providers, passkeys and phone keys. Providers redirect to the `shortLinkService`. */
export const outsideServices: Service[] = [
  googleService,
  keyService,
  outsideAccountService,
  shortLinkService,
  telegramService,
];
