/*
 * Turns the typed order into what the market makes of it: a price from the book if wanted, the
 * largest amount, the cost, the liquidation price and the button that sends it. `OrderFoot` first
 * settles the price, then gives the resulting entry to `useSubmit`, and draws from what that
 * returns. It keeps no state of its own: the slider and an order with an unknown outcome write
 * back through `change` and `bboState.change`. The button depends on the account, giving way to
 * one for the account or for a transfer when no order can be placed.
 */
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { SharePicker } from '@/component/choice/SharePicker';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { localNumber } from '@/network/number/localNumber';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import { type CustomAsset, isVirtualSymbol } from '../../account/customAsset';
import { useCustomAssets } from '../../account/futuresAccount';
import { futuresOrderInWork } from '../../order/createFutureOrder';
import { sizeOf } from '../../order/futuresOrder';
import { costDecimals } from '../../order/TradeValidator';
import { getBBOPrice } from '../../terms/bboTiers';
import { ExitInput } from '../exits/ExitInput';
import { AccountButton } from '../oneClick/form/AccountButton';
import { type BBOState, useLiveBook } from './bestPrice/useBBOState';
import { FootFigures } from './FootFigures';
import type { OrderEntry } from './orderEntry';
import { TransferButton } from './TransferButton';
import { useMayTrade } from './useMayTrade';
import { useSubmit } from './useSubmit';

/** Whether the futures account holds anything that could pay for the pair. */
export const checkHasAssets = ({ symbol, quote }: ExchangeSymbol, asset: CustomAsset): boolean => {
  // Virtual symbols don't share the pooled equity, so they are judged by the balance of their own
  // quote coin even in multi-asset mode.
  const isMulti = asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(symbol);
  const held = isMulti ? asset.quoteRisks[0]?.multi_mode_equity : asset.balanceMap[quote]?.assets;
  const decimals = getFuturesCoinPrecision(isMulti ? 'USDT' : quote);
  // Rounded down first, so that dust below the coin's smallest unit counts as nothing: at 2
  // decimals 0.009 becomes 0.00 and gives false, while 0.01 gives true.
  return new SafeDecimal(held).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).greaterThan(0);
};

interface Props {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  bboState: BBOState;
  title: string;
  change: (part: Partial<OrderEntry>) => void;
}

/** What follows the market: how much can be traded, what it costs, and the button. The fields above stay as they are. */
export const OrderFoot = ({ symbol, entry: typed, bboState, title, change }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  const mayTrade = useMayTrade();
  const asset = useCustomAssets(mayTrade);
  // The book sets the price of limit orders only; for other kinds the switch may be on without any
  // effect here.
  const isByBook = typed.kind === 'limit' && bboState.isOn;
  const book = useLiveBook(symbol, isByBook);
  // `undefined` while there is no book or no price at the chosen tier.
  const best = book && getBBOPrice(typed.side, bboState.tier, book)?.toFixed(symbol.precision);
  // A copy with the book's price, so that the typed entry stays untouched. The price is empty
  // while the book gives none, and `isBlocked` holds the button back for that time.
  const entry = isByBook ? { ...typed, price: best ?? '' } : typed;
  const { exits, figures, form, maxAmount, isReady, submit, broken } = useSubmit({
    symbol,
    entry,
    title,
    change,
    // The next tap must be the same order, at the same price, however the book has moved.
    onUnknown: () => {
      // A typed price doesn't move by itself, so only an order priced by the book has to be pinned
      // down.
      if (!isByBook) return;
      bboState.change({ isOn: false });
      change({ price: entry.price, chosenPrices: ['price'] });
    },
  });
  const isOrdering = useBusy(futuresOrderInWork(symbol.symbol));
  const isChanging = useBusy(`futures/settings/${symbol.symbol}`);
  const kind = useAppPreferences('futuresPercentageRateSetting');

  // As a text it stays the same while nothing has changed: the slider need not be drawn with each price.
  const most = maxAmount.toFixed();
  // Turns a share of the maximum into an amount. For a grid the amount is per order, so it is
  // divided by their count: with a maximum of 1000, a share of 0.25 and 4 orders, 1000 × 0.25 / 4
  // = 62.5. An empty or zero count is taken as 1, which avoids a division by zero. Rounding down
  // keeps the sum within the share, and an amount that rounds to zero empties the field.
  const takeShare = (share: number) => {
    const decimals = entry.investSide === 'base' ? symbol.amount : costDecimals(symbol);
    const parts = entry.kind === 'grid' ? Number(entry.count) || 1 : 1;
    const amount = new SafeDecimal(most)
      .times(share)
      .div(parts)
      .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
    change({ share, amount: amount.isZero() ? '' : amount.toFixed() });
  };
  // Money the user has is rounded down, so that it never looks like more than there is. The cost
  // is passed with `ROUND_UP` for the opposite reason: it must not look smaller than it is.
  const inQuote = (value?: Numeric, rounding: Rounding = SafeDecimal.ROUND_DOWN) => {
    if (value === undefined) return `-- ${symbol.quoteDisplay}`;
    const cut = new SafeDecimal(value).toDecimalPlaces(getFuturesCoinPrecision(symbol.quote), rounding);
    return `${localNumber(cut.toFixed(), locale)} ${symbol.quoteDisplay}`;
  };
  // Without a price nobody knows what an amount comes to.
  const hasAmount = sizeOf(form).quantity.greaterThan(0);
  const liquidation = figures?.liquidationPrice;
  // An untouched or just sent form gets no complaint. An error in the take-profit or the stop-loss
  // goes before this one, and only one message shows at a time.
  const complaint = Number(entry.amount) > 0 && !entry.isSent ? broken : undefined;
  const exitError = exits.tp.error ?? exits.sl.error;

  // An order depends on the leverage, and on its price.
  const isBlocked = isChanging || (isByBook && best === undefined);
  const button = () => {
    if (!mayTrade) return <AccountButton />;
    // Falsy until `asset` has loaded, so the transfer button doesn't flash up before the balance
    // is known. An open position in the pair also keeps the order button, even when nothing is
    // left to pay with, since that position may still be closed.
    const isEmpty = asset && !asset.positionMap[symbol.symbol]?.length && !checkHasAssets(symbol, asset);
    if (isEmpty) return <TransferButton symbol={symbol} />;
    return (
      <VButton
        block
        type={VButtonType.primary}
        text={title}
        loading={isOrdering || !isReady}
        disabled={isBlocked}
        onPress={() => void submit()}
        style={!isBlocked && (entry.side === 'BUY' ? style.buy : style.sell)}
      />
    );
  };

  return (
    <View style={style.foot}>
      <SharePicker
        label={st('futures_share')}
        kind={kind}
        share={entry.share}
        onChange={takeShare}
        disabled={!isReady || most === '0'}
      />
      {exits.isOn && (
        <>
          <ExitInput
            params={exits.tp}
            symbol={symbol}
            label={st('futures_take_profit')}
            isWrong={exits.tp.error !== undefined}
          />
          <ExitInput
            params={exits.sl}
            symbol={symbol}
            label={st('futures_stop_loss')}
            isWrong={exits.sl.error !== undefined}
          />
        </>
      )}
      {(exitError ?? complaint) && (
        <Text role="alert" style={style.error}>
          {(exitError ?? complaint)?.message}
        </Text>
      )}
      <FootFigures
        figures={[
          [st('balance_available_title'), inQuote(isReady ? form.available : undefined)],
          [
            st('trade_wallet_total_cost'),
            inQuote(hasAmount ? figures?.margin : undefined, SafeDecimal.ROUND_UP),
          ],
          [
            st('est_liq_price'),
            hasAmount && liquidation?.greaterThan(0)
              ? localNumber(liquidation.toFixed(symbol.precision), locale)
              : '--',
          ],
        ]}
      />
      {button()}
    </View>
  );
};

const styles = createStyles((t) => ({
  foot: { gap: 8 },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
  buy: { backgroundColor: t.increase },
  sell: { backgroundColor: t.decrease },
}));
