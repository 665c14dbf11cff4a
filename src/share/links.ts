import { useAccountInfo } from '@/account/state/accountHooks';
import { Constants } from '@/platform/constants';
import { kindOf } from '@/trade_api/kinds/kinds';
import { hosts } from '@/trade_api/requests';

// Every address under which anybody can see something of the app, and what each of them opens in it.

/** Of a bot that its owner shares. */
export const getShareUriBySharedId = ({
  sharedId,
  locale,
  orderType,
}: {
  sharedId: string;
  locale?: string;
  orderType: string;
}): string =>
  `${hosts().shareHost}/${kindOf(orderType)?.sharedUnder ?? 's'}/${encodeURIComponent(sharedId)}${locale ? `?l=${locale}` : ''}`;

/** Of a bot that is open to copies. Whoever signs up after it was invited by the one who has passed it on. */
export const publishedBotLink = ({ id, type }: { id: string; type: string }, inviteCode = ''): string => {
  const query = inviteCode && `?inviteCode=${encodeURIComponent(inviteCode)}`;
  return `${hosts().shareHost}/copy_bot/${encodeURIComponent(type)}/${encodeURIComponent(id)}${query}`;
};

/** Where guests sign up, invited by whose code it is; without a code, the exchange's own page. */
export const inviteLink = (code?: string): string =>
  code ? `${hosts().webHost}/signUp?r=${encodeURIComponent(code)}` : hosts().webHost;

/** The same with the given code, or the user's own. */
export const useReferralLink = (code?: string): string => {
  const { referralCode = '' } = useAccountInfo();
  return inviteLink(code || referralCode);
};

/**
 * The same on the site that asks for less.
 *
 * @public
 */
export const getFastReferralLink = (lang: string, code: string): string =>
  `${hosts().fastRegisterHost}/${lang}/signUp?r=${encodeURIComponent(code)}`;

/** Where friends get the trial fund for dual investments. */
export const trialFundLink = (referralCode: string, locale: string): string =>
  Constants.isDunra
    ? `${hosts().webHost}/get-trial-fund/${referralCode}`
    : `${hosts().webHost}/activity/get-trial-fund/${referralCode}/?locale=${locale}`;

interface Place {
  page: string;
  params?: Record<string, string | undefined>;
}

/** A site can begin with its language. */
const places: readonly [path: RegExp, place: (...parts: (string | undefined)[]) => Place][] = [
  [/^(?:\/[\w-]+)?\/(?:s|a|sr)\/([\w-]+)\/?$/, (shareId) => ({ page: 'SharedBot', params: { shareId } })],
  [
    /^(?:\/[\w-]+)?\/copy_bot\/([\w-]+)\/([\w-]+)\/?$/,
    (hmOrderType, hmOrderId) => ({
      page: 'BotFeedDetail',
      params: { hmOrderType, hmOrderId, from: 'share' },
    }),
  ],
  [/^(?:\/[\w-]+)?\/signUp\/?$/, () => ({ page: 'PreSignUpPage' })],
];

/** What the path of a public link opens, and whose invitation it brings; nothing for all other paths. */
export const readPublicLink = (address: string): (Place & { code?: string }) | undefined => {
  const [path = '', query] = address.split('?');
  for (const [pattern, placeOf] of places) {
    const found = pattern.exec(path);
    if (!found) continue;
    const asked = new URLSearchParams(query);
    return { ...placeOf(...found.slice(1)), code: asked.get('inviteCode') ?? asked.get('r') ?? undefined };
  }
  return undefined;
};
