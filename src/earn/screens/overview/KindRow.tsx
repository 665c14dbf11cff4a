/*
 * Lays out one row of the earn overview, with the title and notes at the start and the balance and
 * profit at the end. The amounts come in as props, and those that are undefined are left out. The
 * state from `useHideBalance` takes precedence over them: while it's hidden, only the title and a
 * placeholder remain.
 */
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VolatileText } from '@/component/text/VolatileText';
import { useHideBalance } from '@/earn/views/useHideBalance';
import type { Numeric } from '@/network/number/SafeDecimal';

/**
 * The page spreads an entry of its profit map into these props, so a kind without an entry passes
 * only a title and its balance.
 */
export interface KindRowProps {
  title: string;
  /** What `profit` counts, and over which period. */
  note?: string;
  /** Both in USD, `undefined` while unknown. */
  invested?: Numeric;
  /**
   * 0 counts as known and is shown. Undefined also removes both notes, which would otherwise
   * explain a figure that isn't there.
   */
  profit?: Numeric;
  /** Part of `profit` that the user hasn't claimed. */
  unclaimed?: Numeric;
}

/** A kind of earn product, with its balance and profit. */
export const KindRow = ({ title, note, invested, profit, unclaimed }: KindRowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const valueText = useValueText();
  // `Number(undefined)` is NaN, so a missing `unclaimed` fails the `> 0` test just as 0 does. With
  // `invested` 100 and no profit, the end shows the balance alone; "--" appears only if both are
  // undefined.
  return (
    <View style={style.line}>
      <View style={style.words}>
        <Text style={style.text}>{title}</Text>
        {!isHidden && note !== undefined && profit !== undefined && <Text style={style.note}>{note}</Text>}
        {/* The text refers to the profit. */}
        {!isHidden && profit !== undefined && Number(unclaimed) > 0 && (
          <Text style={style.note}>{st('earn_overview_unclaimed', { amount: valueText(unclaimed) })}</Text>
        )}
      </View>
      <View style={style.end}>
        {isHidden ? (
          <Text style={style.figure}>{HIDDEN_TEXT}</Text>
        ) : (
          <>
            {invested !== undefined && <Text style={style.figure}>{valueText(invested)}</Text>}
            {profit !== undefined && (
              <VolatileText value={String(profit)} style={style.profit}>
                {valueText(profit, { sign: 'always' })}
              </VolatileText>
            )}
            {invested === undefined && profit === undefined && <Text style={style.figure}>--</Text>}
          </>
        )}
      </View>
    </View>
  );
};

/**
 * `words` can shrink, so long notes wrap beside the amounts.
 */
const styles = createStyles((t) => ({
  line: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  text: { flexShrink: 1, ...font.body, color: t.secondary },
  words: { flexShrink: 1 },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { alignItems: 'flex-end' },
  figure: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  profit: { ...font.label, fontVariant: ['tabular-nums'] },
}));
