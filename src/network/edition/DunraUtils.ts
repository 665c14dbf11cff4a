import { Constants } from '@/platform/build/constants';

/** Coins that must not be shown in the sister edition. */
const DUNRA_FORBID_COIN_LIST = ['XMR', 'DASH', 'ZEC', 'XVG'];

/** Matches the coins and their leveraged tokens: ZEC, ZEC2S. */
const forbidden = new RegExp(`^(${DUNRA_FORBID_COIN_LIST.join('|')})(\\d[a-z])?$`, 'i');

const isDunraForbidCoin = (coin: string): boolean => Constants.isDunra && forbidden.test(coin);

/** Restrictions and names of the sister edition. In the main edition, nothing is forbidden or replaced. */
export const DunraUtils = {
  isDunraForbidCoin,
  isDunraForbidSymbol: ({
    baseDisplay = '',
    quoteDisplay = '',
  }: {
    baseDisplay?: string;
    quoteDisplay?: string;
  }) => isDunraForbidCoin(baseDisplay) || isDunraForbidCoin(quoteDisplay),
  /** Replaces the name of the main edition in a text, also in Chinese. */
  replaceVelkorWithDunra: (text: string): string =>
    Constants.isDunra ? text.replace(/velkor/gi, 'Dunra').replace(/韋科|韦科/g, '顿拉') : text,
};
