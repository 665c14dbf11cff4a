import type { Service } from '../core/service';
import { keyService } from './keyService';
import { outsideAccountService } from './outsideAccountService';
import { googleService, shortLinkService, telegramService } from './providerServices';

/** Other providers' sign-in, and the keys that stand for a user. */
export const outsideServices: Service[] = [
  googleService,
  keyService,
  outsideAccountService,
  shortLinkService,
  telegramService,
];
