/*
 * Shows what a coin cost on average and what has been gained or lost since, and explains that
 * average on request. The cost price is looked up by coin, and goes together with the current
 * price and the row's total amount into the profit calculation, whose color is used for both the
 * profit and its ratio. Tapping the title of the cost opens a sheet, from which the user may go on
 * to the coin's journal. A tip below the figures stays until it is dismissed, which is remembered
 * in local storage.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { usePriceText } from '@/base/currency/shownValue';
import { navigate } from '@/base/route/navigation';
import { LocalStorage } from '@/base/store/LocalStorage';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { ShareButton } from '@/component/button/ShareButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { currentValueOf } from '@/network/store/currentValueOf';
import { type CoinDisplayRow, leverageConvert } from '@/wallet/balances/displayRows';
import { useIsCoinJournalVisible } from '@/wallet/journal/useIsCoinJournalVisible';
import { useAccountRate, useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { useCoinChangedStatus, useCostInDollars } from '@/wallet/worth/costPrices';
import { useSpotProfitInfo } from '@/wallet/worth/spotProfit';

// Leveraged tokens have another name in pairs: BTC3L is BTC3P.
const isLeveragedToken = (coin: string) =>
  SymbolDataProvider.getSymbol(leverageConvert(coin), 'USDT')?.isLeverage === true;

/**
 * Leveraged tokens get a text of their own, without the note and the link to the journal. For
 * other coins, the link also depends on whether the journal is visible to this user.
 */
const AverageSheet = ({ coin }: { coin: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const hasJournal = useIsCoinJournalVisible();
  const isLeveraged = isLeveragedToken(coin);
  // The sheet is dismissed before navigating, so that it doesn't cover the journal page.
  const openJournal = () => {
    appSheet.dismissAll();
    // Only these transaction types have a cost that can be corrected.
    navigate('SpotCoinJournalPage', { coin, initType: 'init,deposit' });
  };
  return (
    <SheetFrame title={st('spot_coin_average_price')} onClose={appSheet.dismissAll}>
      <Text style={style.text}>
        {st(isLeveraged ? 'spot_coin_average_price_leveraged_token_not_support' : 'coin_average_info')}
      </Text>
      {!isLeveraged && <Text style={style.note}>{st('coin_average_info_note')}</Text>}
      {!isLeveraged && hasJournal && (
        <ForwardLink text={st('coin_average_info_edit')} onPress={openJournal} />
      )}
    </SheetFrame>
  );
};

/**
 * A plain function without hooks, so it can be called from any event handler. It reports the coin
 * to analytics each time before the sheet opens.
 */
export const explainAveragePrice = (coin: string) => {
  report('account_spot_guidance', { value: coin });
  appSheet.push({ content: <AverageSheet coin={coin} /> });
};

/**
 * Read and written by the tip alone. The value '1' means dismissed, and anything else, including a
 * missing entry, shows the tip again.
 */
const tipKey = 'KEY_COIN_AVERAGE_PRICE_TIP';

/** Explains the average cost once per device. */
const SpotCoinTipView = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The initializer function makes React read the storage only on the first render. Later renders
  // rely on the state.
  const [isRead, setRead] = useState(() => currentValueOf(LocalStorage.get(tipKey)) === '1');
  if (isRead) return null;
  // Both steps are needed: the stored value keeps the tip away the next time it mounts, for
  // whichever coin, and the state removes it now, since the storage isn't read again.
  const close = () => {
    LocalStorage.set(tipKey, '1');
    setRead(true);
  };
  return (
    <View style={style.tip}>
      <Text style={style.tipText}>{st('coin_average_tip_content')}</Text>
      <TouchableOpacity hitSlop={12} onPress={close}>
        <Text style={style.tipButton}>{st('coin_average_tip_done')}</Text>
      </TouchableOpacity>
    </View>
  );
};

/**
 * The coin selects the cost price and the status of its correction, while only the total amount is
 * taken from the row.
 */
interface Props {
  coin: string;
  row: CoinDisplayRow;
  /** Price of one coin in US dollars. */
  price?: Numeric;
  /** Shares the performance of the coin. */
  onShare?: () => unknown;
  /** Hides the explanation of the average cost. */
  isPlain?: boolean;
}

/** Average cost of a coin, and the profit since. */
export const CoinCost = ({ coin, row, price, onShare, isPlain = false }: Props) => {
  // All hooks have to stay above the return for USDT. React needs the same hooks in the same order
  // on each render, also if the coin changes from USDT to another one.
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountFormatters();
  const costPrice = useCostInDollars(coin);
  const priceText = usePriceText(useAccountRate());
  // Status of a cost that the user has corrected: still being applied, or rejected.
  const { loading, isFailed } = useCoinChangedStatus(coin);
  // Price and cost are both in dollars here, matching the quote. The conversion to the user's
  // currency comes last, in the formatters for display.
  const { profitDecimal, ratio, color } = useSpotProfitInfo({
    curPrice: price,
    costPrice,
    totalAmount: row.totalAmount,
    quote: 'USD',
  });
  // Costs are given in USDT, so USDT itself has none.
  if (coin === 'USDT') return null;
  // A failed correction takes precedence over a pending one in the status text, and without either
  // the line is left out. The plain variant drops only the tip, so the underlined title still
  // opens the explanation. Leveraged tokens have no tip either.
  return (
    <>
      <View style={style.cells}>
        <View style={style.cell}>
          <DottedUnderlineText
            value={st('spot_coin_average_price')}
            onPress={() => explainAveragePrice(coin)}
          />
          <Text style={[style.figure, style.neutralText]}>{priceText(costPrice)}</Text>
          {(loading || isFailed) && (
            <Text role="status" style={[style.caption, isFailed && style.failure]}>
              {st(isFailed ? 'journal_cost_failed' : 'journal_cost_pending')}
            </Text>
          )}
        </View>
        <View style={style.cell}>
          <View style={style.captionRow}>
            <Text style={style.caption}>{st('coin_holding_profit')}</Text>
            {onShare && <ShareButton isInline onPress={() => void onShare()} />}
          </View>
          <Text style={[style.figure, { color }]}>{valueText(profitDecimal, { sign: 'always' })}</Text>
          {/* Keeps the line's height while the value above reads "--". */}
          <Text style={[style.caption, { color }]}>{ratio === '--%' ? ' ' : ratio}</Text>
        </View>
      </View>
      {!isPlain && !isLeveragedToken(coin) && <SpotCoinTipView />}
    </>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.accent },
  note: { marginTop: 12, ...font.label, color: t.accentSub },
  cells: { marginTop: 16, flexDirection: 'row', paddingHorizontal: 16 },
  cell: { width: '50%', alignItems: 'flex-start', gap: 2 },
  captionRow: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  caption: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  figure: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  neutralText: { color: t.accent },
  failure: { color: t.error },
  tip: {
    marginHorizontal: 16,
    marginTop: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  tipText: { flex: 1, ...font.label, color: t.secondary },
  tipButton: { ...font.label, fontWeight: '600', color: t.accent },
}));
