import { PYA_CARD_TYPES } from '@/card/terms';
import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { hosts } from '@/network/request/ask';

/** Leads to the cards of the app, and where there is no app, to a page about them. Who signs up by it is the user's guest. */
export const physicalShareUrl = (referral = ''): string => {
  const { webHost } = hosts();
  return buildVelkorLink({
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? webHost,
    url: `${webHost}/physical-card`,
    referral,
    page: 'ARBITRAGE',
    params: { card_type: PYA_CARD_TYPES.VISA, screen: 'CARD' },
  });
};
