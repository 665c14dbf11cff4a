import { PYA_CARD_TYPES } from '@/card/terms';
import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { hosts } from '@/network/request/requests';

/** Invitation link to the card page of the app, or to a website if the app isn't installed. `referral`: the user's code. */
export const physicalShareUrl = (referral = ''): string => {
  const { webHost } = hosts();
  return buildVelkorLink({
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? webHost,
    url: `${webHost}/physical-card`,
    referral,
    // The earn tab, which contains the card page.
    page: 'ARBITRAGE',
    params: { card_type: PYA_CARD_TYPES.VISA, screen: 'CARD' },
  });
};
