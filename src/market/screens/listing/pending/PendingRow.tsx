/*
 * Draws the row of an announced pair, with its name at the start and the state of its listing at
 * the end. `useListing` supplies that state: a countdown, a late notice once the time has passed,
 * or an arrow when the pair is listed. The name is drawn by `SymbolView`, which gets its tag as a
 * suffix and knows nothing of countdowns.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import type { PendingSymbol } from '@/market/listing/listingRequests';
import { useListing } from '@/market/screens/listing/useListing';
import { PairName } from '@/market/views/pair/PairName';
import { SymbolTag } from '@/market/views/pair/SymbolTag';

/**
 * Works with plain texts instead of a catalogue symbol, as an announced pair may have none.
 */
interface SymbolViewProps {
  base: string;
  quote?: string;
  /** Hides the quote coin. */
  isCoinMode?: boolean;
  /** Shown after the name. */
  suffix?: ReactNode;
  /** Shown after the suffix. */
  tradeMode?: ReactNode;
}

/** Name of a pair that is not in the catalogue yet. No page uses `isCoinMode` and `tradeMode` at present. */
export const SymbolView = ({ base, quote, isCoinMode = false, suffix, tradeMode }: SymbolViewProps) => (
  <View style={symbolViewStyles.row}>
    <PairName coin={base} quote={isCoinMode ? undefined : quote} />
    {suffix}
    {tradeMode}
  </View>
);

/**
 * `flexShrink` lets a long name give way to what follows it in the row. No colours are needed
 * here, so the styles don't depend on the theme.
 */
const symbolViewStyles = StyleSheet.create({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
});

interface Props {
  pending: PendingSymbol;
  /** Whether the page is visible. */
  focused: boolean;
}

/** Row of an announced pair with a countdown. Opens the pair's page. */
export const PendingRow = ({ pending, focused }: Props) => {
  const { base, quote } = pending;
  // The base of a perpetual ends in ".PERP".
  const name = base.replace(/\.PERP$/, '');
  // "ABC.PERP" is shortened to "ABC" and tagged as a perpetual. "ABC" stays as it is and gets the
  // tag for announced pairs.
  const isPerpetual = name !== base;
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // `listed` outranks `ended`: the late notice needs an ended countdown and no listed pair. No
  // price is shown here, only that the pair is open.
  const { left, ended, listed } = useListing(pending, focused);
  // The route needs the full base with its suffix, unlike the displayed name. The target is the
  // same before and after the listing.
  return (
    <TouchableOpacity
      onPress={() => navigateTo('CoinMarket', { pair: `${base}/${quote}` })}
      style={style.row}
    >
      <SymbolView
        base={name}
        quote={quote}
        suffix={<SymbolTag text={st(isPerpetual ? 'futures_perpetual_short' : 'market_pending_tag')} />}
      />
      <View style={style.space} />
      {left !== undefined && (
        <Text role="timer" style={style.time}>
          {left}
        </Text>
      )}
      {ended && !listed && <Text style={style.late}>{st('market_pending_late')}</Text>}
      {listed && (
        <>
          <Text style={style.open}>{st('market_pending_open')}</Text>
          <ForwardArrow size={16} color={accent} />
        </>
      )}
    </TouchableOpacity>
  );
};

/**
 * `space` fills the middle, which keeps the countdown or notice at the end whatever the length of
 * the name.
 */
const styles = createStyles((t) => ({
  row: {
    height: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    borderBottomWidth: 0.5,
    borderColor: t.divider,
  },
  space: { flex: 1 },
  time: { ...font.body, fontVariant: ['tabular-nums'], color: t.accent },
  late: { ...font.body, fontWeight: 'bold', color: t.secondary },
  open: { ...font.body, fontWeight: '600', color: t.accent },
}));
