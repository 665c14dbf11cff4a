import { useLocale, useStr } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';

/** In these languages, the text starts with "profit" or "loss". */
const namesDirection = new Set(['zh-CN', 'zh-TW']);

/** Profit as part of a sentence, such as "+$120.00 (+12.50%)". Empty if it is 0 or unknown. */
export const useProfitText = () => {
  const st = useStr();
  const locale = useLocale();
  const { profit } = useWalletFormatters();
  return (usd: string | undefined, percent: string | undefined): string => {
    if (!isKnownNumber(usd) || new SafeDecimal(usd).isZero()) return '';
    const isLoss = new SafeDecimal(isKnownNumber(percent) ? percent : usd).isNegative();
    const direction = st(
      isLoss
        ? 'trade_wallet_profit_negative_share_link_title'
        : 'trade_wallet_profit_positive_share_link_title',
    );
    return (namesDirection.has(locale) ? direction : '') + profit(usd, percent);
  };
};
