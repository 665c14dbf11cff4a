import type { Service } from '../core/service';
import { issuedCardService } from './cards/cardService';
import { cardUseServices } from './cardUseServices';
import { cardMoneyService } from './money/moneyService';
import { paymentService } from './shops/paymentService';
import { shopSwitches } from './shops/shopSwitches';

/** The issuers of payment cards, and the shops that take them. */
export const cardServices: Service[] = [
  issuedCardService,
  cardMoneyService,
  paymentService,
  shopSwitches,
  ...cardUseServices,
];
