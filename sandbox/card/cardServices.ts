// Lists the simulated services of the card issuers.

import type { Service } from '../core/service';
import { issuedCardService } from './cards/cardService';
import { cardUseServices } from './cardUseServices';
import { cardMoneyService } from './money/moneyService';
import { paymentService } from './shops/paymentService';
import { shopSwitches } from './shops/shopSwitches';

/** Services of the card issuers, and sandbox routes with which developers and tests act as merchants: `/sandbox/card/pay`. */
export const cardServices: Service[] = [
  issuedCardService,
  cardMoneyService,
  paymentService,
  shopSwitches,
  ...cardUseServices,
];
