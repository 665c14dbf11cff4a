// Simulates the card issuers' rules for applications.

import { kycOf } from '../../account/kycService';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { World } from '../../core/service';
import { totalsOf } from '../../exchange/balances/balanceValues';
import type { Exchange } from '../../exchange/exchange';
import { money } from '../../exchange/money';
import type { Issuer } from './cards';

const rules = {
  /** Countries without a minimum balance. */
  white_country_list: ['EST'],
  /** Minimum total balance for an application, in USDT. If several rules match, the highest amount applies. */
  balance_rules: [
    { all_country: true, balance_limit: 100 },
    { country: ['BRA'], balance_limit: 500 },
  ],
};

/** Rules for card applications, by the country of the user's verification. */
export const cardConfig = {
  visa_card_create_card_rules: rules,
  master_card_create_card_rules: rules,
  /** Countries where the application needs no address. */
  special_master_card_country: ['KAZ'],
  visa_ban_country: ['TUR'],
};

const minBalanceIn = (country: string) => {
  if (rules.white_country_list.includes(country)) return 0;
  const limits = rules.balance_rules.filter((rule) => rule.all_country || rule.country?.includes(country));
  return Math.max(0, ...limits.map(({ balance_limit }) => balance_limit));
};

export const checkApplicant = (world: World, exchange: Exchange, userId: string, issuer: Issuer) => {
  const { kycLevel, kycRegion = '' } = kycOf(world, userId);
  if (kycLevel < 2) throw new RejectedRequestError(512_001, 'Your identity has not been checked.');
  // "card" is the issuer of Visa cards.
  if (issuer === 'card' && cardConfig.visa_ban_country.includes(kycRegion))
    throw new RejectedRequestError(512_004, 'This card is not offered in your country.');
  if (totalsOf(exchange, userId).all < money(minBalanceIn(kycRegion)))
    throw new RejectedRequestError(512_002, 'Your account holds too little.');
};
