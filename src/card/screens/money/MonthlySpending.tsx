/*
 * Displays the amount spent and, if the limit is above zero, a bar with the share used and the
 * amount left. Once spending reaches the limit, the amount left gives way to a notice that
 * payments are refused. It keeps no state: `hasLimit` and `isReached` are derived from the props
 * at each render and decide which parts appear.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { limitCoin } from '@/card/money/spendingLimits';
import type { Card } from '@/card/terms';
import { useCardFigures } from '@/card/useCardFigures';
import { ContentBesideCard } from '@/card/views/ContentBesideCard';
import { FractionBar } from '@/component/progress/FractionBar';

interface Props {
  card: Card;
  /** `NaN` while unknown. */
  used: number;
  /**
   * In `limitCoin`, like `used`. With zero, the bar, the line below it and the notice are left
   * out, which also avoids a division by zero.
   */
  limit: number;
}

/** Amount spent with a card this month, compared with the limit if there is one. */
export const MonthlySpending = ({ card, used, limit }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  const { formatAmount } = useCardFigures();
  // Also false for `NaN`, as comparisons with it are false.
  const hasLimit = limit > 0;
  // Equality counts: 500 spent of 500 is reached. With 600 of 500 it stays true, so the negative
  // rest of -100 is never displayed. An unknown `used` is `NaN`, which makes this false, so no
  // warning appears before the amount is known.
  const isReached = hasLimit && used >= limit;
  return (
    <View style={style.spent}>
      <ContentBesideCard card={card}>
        <Text style={style.label}>{st('card_limit_used')}</Text>
        <View style={style.amount}>
          <Text style={style.total}>{num(used, { precision: 2, of: limitCoin })}</Text>
          <Text style={style.coin}>{limitCoin}</Text>
        </View>
      </ContentBesideCard>
      {hasLimit && (
        <>
          <FractionBar
            share={used / limit}
            color={isReached ? colorWarning : undefined}
            height={8}
            style={style.share}
          />
          <View style={style.line}>
            <Text style={style.label}>{st('card_limit_of', { limit: formatAmount(limit, limitCoin) })}</Text>
            {!isReached && (
              <Text style={style.label}>
                {st('card_limit_left', { amount: formatAmount(limit - used, limitCoin) })}
              </Text>
            )}
          </View>
        </>
      )}
      {isReached && (
        <View role="status" style={style.notice}>
          <Text style={style.warning}>{st('card_limit_reached')}</Text>
          <View style={style.rule} />
          <Text style={style.warning}>{st('card_limit_refused')}</Text>
        </View>
      )}
    </View>
  );
};

/**
 * Both rows of texts can wrap, so long amounts or translations move to a new line on narrow
 * screens. Tabular digits have equal widths, which keeps figures steady when they change.
 */
const styles = createStyles((t) => ({
  spent: { gap: 8, paddingBottom: 4 },
  label: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  amount: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 6 },
  total: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  coin: { ...font.body, color: t.secondary },
  share: { marginTop: 8 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  notice: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: t.primaryL1,
  },
  warning: { flexShrink: 1, ...font.label, color: t.colorWarning },
  rule: { width: 1, height: 12, backgroundColor: t.colorWarning, opacity: 0.4 },
}));
