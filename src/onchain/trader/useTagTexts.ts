import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import type { DegenTag, WalletOwner } from '@/onchain/records/traders';

/** `followers_count` isn't used here: `WalletTagsGroupView` displays it beside these texts. */
export type TaggedTrader = Partial<Pick<WalletOwner, 'tag' | 'ranking' | 'realized_pnl' | 'followers_count'>>;

const titles: Record<DegenTag, PlainMessageId> = { kol: 'kol', vc: 'vc', smart_degen: 'smart_degen' };

/** Traders up to this rank are labelled "Top100". */
const maxTopRank = 100;

/** Texts for a trader's category and realized profit. `undefined` if unknown, or without a profit. */
export const useTagTexts = () => {
  const st = useStr();
  const num = useNum();
  const locale = useLocale();
  return ({ tag, ranking = 0, realized_pnl }: TaggedTrader) => {
    const title = tag && st(titles[tag]);
    // In English, "Smart trader" is shortened to "Smart".
    const name = locale === 'en' ? title?.split(' ')[0] : title;
    const isTop = ranking > 0 && ranking <= maxTopRank;
    // A multiple of the cost. Rounded like the text, which must not read 0.
    const multiple = Number(Number(realized_pnl).toFixed(2));
    return {
      category: name && isTop ? st('onchain_tag_top', { tag: name }) : name,
      profit: multiple > 0 ? st('onchain_tag_pnl', { multiple: num(multiple) }) : undefined,
    };
  };
};
