/*
 * Shows the amount, value, price and daily change of one coin, with a share button if there is
 * something to share. Amounts pass through `amountOf` and the value through `balanceValue`, and
 * both keep an unknown balance apart from a balance of 0. The price and its change come from
 * `price` alone, so they can be shown while the balance is still unknown.
 */
import { Text, View } from 'react-native';
import { usePriceText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { ShareIcon } from '@/component/icon/ShareIcon';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { VolatileText } from '@/component/text/VolatileText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { PriceRecord } from '@/wallet/balances/balanceRecords';
import { balanceValueOf, type CoinDisplayRow } from '@/wallet/balances/displayRows';
import { useAccountRate, useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { useSpotSharePress } from './useSpotSharePress';

interface Props {
  coin: string;
  /**
   * Missing both while loading and when the user has none of the coin; `isKnown` tells the two
   * apart.
   */
  row?: CoinDisplayRow;
  /** Whether the balance is known. It is 0 without a row. */
  isKnown: boolean;
  /**
   * Can arrive later than the balance, or not at all. The coin's display name then replaces the
   * full name.
   */
  price?: PriceRecord;
}

/** Balance and value of a coin. */
export const SpotCoinHeaderView = ({ coin, row, isKnown, price }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { valueText, balanceText } = useAmountFormatters();
  const priceText = usePriceText(useAccountRate());
  const { accent } = useTheme();
  // Total, available and reserved amounts all go through this, so they become known together.
  // Unknown balances give `undefined`, a known balance without a row gives 0, and a row with 1.5
  // free coins gives 1.5.
  const amountOf = (amount?: Numeric) => balanceText(isKnown ? (amount ?? 0) : undefined, coin);
  /** Value of the balance, `undefined` while unknown. */
  const balanceValue = () => {
    // Must come before the check of `row`: otherwise a balance that is still loading would be
    // shown with a value of 0.
    if (!isKnown) return undefined;
    return row ? balanceValueOf(row) : 0;
  };
  // Price of one coin, and its change as a fraction.
  const priceInDollars = price?.price_in_usd;
  // A fraction of 0.0123 is shown as +1.23%. Without a change the text is "--", and the color
  // check below treats it as 0, so it stays neutral.
  const change = price?.change_24h_in_usd;
  const changeText =
    change === undefined ? '--' : num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' });
  // Called on every render, as it is a hook, though its result is used only with a row. It can
  // return nothing, which hides the button as well.
  const share = useSpotSharePress(coin, priceInDollars);
  // The titles are both message ids and React keys, so each may occur only once. The change isn't
  // in this list because its color depends on its value.
  const cells = [
    ['word_available', amountOf(row?.free)],
    ['coin_holding_reserved', amountOf(row?.frozen)],
    ['word_price', priceText(priceInDollars)],
  ] as const;
  return (
    <View style={style.header}>
      <View style={style.line}>
        <IconCoinMarket target={coin} size={24} />
        <Text style={style.fullName}>{price?.full_name ?? SymbolDataProvider.getCoinDisplay(coin)}</Text>
        {row && share && (
          <TouchableOpacity onPress={share} style={style.share}>
            <ShareIcon size={16} color={accent} />
            <Text style={style.shareText}>{st('common_share')}</Text>
          </TouchableOpacity>
        )}
      </View>
      <ShrinkingText style={style.amount}>{amountOf(row?.totalAmount)}</ShrinkingText>
      <Text style={style.value}>{`≈ ${valueText(balanceValue())}`}</Text>
      <View style={style.cells}>
        {cells.map(([title, text]) => (
          <View key={title} style={style.cell}>
            <Text style={style.caption}>{st(title)}</Text>
            <Text style={[style.figure, style.neutralText]}>{text}</Text>
          </View>
        ))}
        <View style={style.cell}>
          <Text style={style.caption}>{st('market_option_change')}</Text>
          {/* A change that reads 0.00% gets a neutral color. */}
          {Math.abs(Number(change ?? 0)) < 0.0001 ? (
            <Text style={[style.figure, style.neutralText]}>{changeText}</Text>
          ) : (
            <VolatileText value={Number(change)} style={style.figure}>
              {changeText}
            </VolatileText>
          )}
        </View>
      </View>
    </View>
  );
};

/**
 * Cells are half the width, so the three from the list and the change form two rows of two.
 */
const styles = createStyles((t) => ({
  header: { paddingHorizontal: 16, paddingTop: 4 },
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  share: { minHeight: 44, marginStart: 'auto', flexDirection: 'row', alignItems: 'center', gap: 4 },
  shareText: { ...font.body, fontWeight: '600', color: t.accent },
  fullName: { flexShrink: 1, ...font.body, color: t.secondary },
  amount: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  value: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  cells: { marginTop: 20, flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 },
  cell: { width: '50%', gap: 2 },
  caption: { ...font.label, color: t.secondary },
  figure: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  neutralText: { color: t.accent },
}));
