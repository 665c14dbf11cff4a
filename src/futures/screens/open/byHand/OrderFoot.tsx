/*
 * Works out and draws the part of the order form that depends on the market and the account: the
 * share picker, the exits, the figures and the button that sends. The entry comes from the form
 * above; when the book sets the price, a copy with that price goes to useSubmit, which returns the
 * size, the limits, the exits and any complaint. Edits made here go back through `change`, so the
 * form stays the owner of the entry. Depending on the right to trade and on the funds, an account
 * button or a transfer button takes the place of the order button.
 */
import { View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { SharePicker } from '@/component/choice/SharePicker';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { ErrorText } from '@/component/text/ErrorText';
import { useSteady } from '@/component/view/useSteady';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/trade_api/choices/appPreferences';
import { costDecimals } from '@/trade_api/submit/TradeValidator';
import { type CustomAsset, isVirtualSymbol } from '../../../account/customAsset';
import { useCustomAssets } from '../../../account/futuresAccount';
import { futuresOrderInWork } from '../../../open/createFutureOrder';
import { askForTradeTerms } from '../../../open/useFutureTradeParams';
import type { SharedOrder } from '../../../share/orderPoster';
import { getBBOPrice } from '../../../terms/bboTiers';
import { AccountButton } from '../../pieces/AccountButton';
import { farthestOf } from '../../../terms/bookLevel';
import { type BBOState, useLiveBook } from '../../pieces/bestPrice/useBBOState';
import { FootFigures } from '../../pieces/FootFigures';
import { ExitField } from './ExitField';
import type { OrderEntry } from './orderEntry';
import { ShareOrder } from '../ShareOrder';
import { useTopUp } from '../../pieces/useTopUp';
import { TransferButton } from './TransferButton';
import { explainLiquidation } from '../../pieces/explainLiquidation';
import { useFeeText } from '../../pieces/useFeeText';
import { useFigureTexts } from './useFigureTexts';
import { useMayTrade } from '../../pieces/useMayTrade';
import { useSubmit } from './useSubmit';
import { MissingTerm } from '../MissingTerm';

/** Whether the futures account holds anything that could pay for the pair. */
export const checkHasAssets = ({ symbol, quote }: ExchangeSymbol, asset: CustomAsset): boolean => {
  // In multi-asset mode one equity figure stands for the whole account, so the pair's own coin
  // isn't looked up. Virtual symbols are excluded from this and are checked by the balance of
  // their quote coin in either mode.
  const isMulti = asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(symbol);
  const held = isMulti ? asset.quoteRisks[0]?.multi_mode_equity : asset.balanceMap[quote]?.assets;
  const decimals = getFuturesCoinPrecision(isMulti ? 'USDT' : quote);
  // Rounding down first makes a remainder below the coin's precision count as nothing: with 2
  // decimals, 0.009 becomes 0 and the result is false.
  return new SafeDecimal(held).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).greaterThan(0);
};

/** Others who follow the order must wait for the same price. */
const sharedPricesOf = (
  { kind, isThenLimit, triggerPrice, low, high }: OrderEntry,
  price?: string,
): Pick<SharedOrder, 'price' | 'triggerPrice'> => {
  if (kind === 'grid') return { price: { low, high } };
  // A trigger order carries a price besides its trigger price only if it turns into a limit order.
  // Otherwise the price is left undefined, even if the form has one.
  return kind === 'trigger' ? { triggerPrice, price: isThenLimit ? price : undefined } : { price };
};

interface Props {
  symbol: ExchangeSymbol;
  /**
   * The form has already filled in triggerPriceType and hasExits from the preferences where the
   * entry left them undefined.
   */
  entry: OrderEntry;
  bboState: BBOState;
  title: string;
  /**
   * Merges the part into the form's entry. This also resets isSent, unless the part sets it.
   */
  change: (part: Partial<OrderEntry>) => void;
}

/** What follows the market: how much can be traded, what it costs, and the button. The fields above stay as they are. */
export const OrderFoot = ({ symbol, entry: typed, bboState, title, change }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  const mayTrade = useMayTrade();
  const asset = useCustomAssets(mayTrade);
  // The kind is tested too, because bboState can stay on while the user switches to a kind that
  // doesn't take its price from the book.
  const isByBook = typed.kind === 'limit' && bboState.isOn;
  const book = useLiveBook(symbol, isByBook);
  const best = book && getBBOPrice(typed.side, bboState.tier, book)?.toFixed(symbol.precision);
  // Only this copy gets the book's price, so the typed one is still in the form when the book is
  // switched off. Until the book has a price the copy holds an empty one, not the typed price,
  // which would give figures for an order that the user didn't ask for.
  const entry = isByBook ? { ...typed, price: best ?? '' } : typed;
  const { side, chase } = entry;
  const farthest = best && chase.isOn ? farthestOf(chase, side, best, symbol.precision) : undefined;
  const { exits, figures, size, closable, form, maxAmount, isReady, missing, submit, broken } = useSubmit({
    symbol,
    entry,
    title,
    change,
    level: isByBook ? { tier: bboState.tier, isChasing: chase.isOn, farthest } : undefined,
  });
  const isOrdering = useBusy(futuresOrderInWork(symbol.symbol));
  const isChanging = useBusy(`futures/settings/${symbol.symbol}`);
  const kind = useAppPreferences('futuresPercentageRateSetting');
  const isShared = useAppPreferences('shareParamsFollowOrder');
  const showsAmount = useAppPreferences('showOrderAmount');
  const showsCost = useAppPreferences('showOrderCost');
  const topUp = useTopUp(symbol);
  const feeText = useFeeText(symbol);
  const { inQuote, costOf, liquidationOf } = useFigureTexts(symbol);
  // The link in the figures starts the same top-up as the transfer button, but reports the click
  // first.
  const transfer = () => {
    getTradeDependencyInstance().report('futures_trade_transfer_click');
    topUp.onPress();
  };

  const most = maxAmount.toFixed();
  // A cleared count field gives 0. That is why the divisions below use `parts || 1`, and why the
  // picker is disabled below 1.
  const parts = entry.kind === 'grid' ? Number(entry.count) : 1;
  const held = closable?.toFixed();
  // Part of a position is so many coins, whatever they are worth once the order gets there: all of it leaves no crumb.
  const takenSide = entry.isClosing ? 'base' : entry.investSide;
  // Closing takes its share of the closable coins, opening its share of the maximum amount.
  const offered = entry.isClosing ? held : most;
  /** Each part of a split order has the amount: what they come to follows their number. */
  const partOf = (whole: string | undefined, investSide: typeof takenSide) => (chosen: number) =>
    new SafeDecimal(whole)
      .times(chosen)
      .div(parts || 1)
      .toDecimalPlaces(investSide === 'base' ? symbol.amount : costDecimals(symbol), SafeDecimal.ROUND_DOWN);
  // Unlike `offered`, this must match the unit in which the amount was entered. A closing amount
  // in quote units can't be measured against `held`, which counts coins, so it is compared with
  // the maximum amount.
  const whole = entry.isClosing && entry.investSide === 'base' ? held : most;
  // A stored share of 0 falls through to the calculation, so the picker also follows a typed
  // amount, which resets the share. A grid always calculates, comparing the amount of one part
  // with one part's portion of the whole.
  const share =
    // What can be traded follows the market: the part that was taken stays that part.
    (entry.kind !== 'grid' && entry.share) ||
    shareOfAmount(entry.amount, new SafeDecimal(whole).div(parts || 1), partOf(whole, entry.investSide));
  // For a grid of 4 parts and a maximum of 1000 in quote units, a choice of 0.5 gives 1000 × 0.5 /
  // 4 = 125 for each part. The result is rounded down, so the parts together can't exceed the
  // chosen share.
  const takeShare = useSteady((chosen: number) => {
    const investSide = takenSide;
    const amount = partOf(offered, investSide)(chosen);
    // An amount that rounds down to zero leaves the field empty instead of showing "0", while the
    // chosen share is kept. The unit is set together with the amount, since closing switches it to
    // coins.
    change({ share: chosen, investSide, amount: amount.isZero() ? '' : amount.toFixed() });
  });
  const send = useSteady(() => void submit());
  // Without a price nobody knows what an amount comes to.
  const { quantity, tradePrice } = size;
  const hasAmount = quantity.greaterThan(0);
  const coins = hasAmount ? localNumber(quantity.toFixed(), locale) : '--';
  const inCoins = [st('futures_amount'), `${coins} ${symbol.baseDisplay}`] as const;
  // 0.5 coins at a price of 60000 are worth 30000. With a price of zero this stays undefined, as a
  // worth of 0 would look like a real result.
  const worth = hasAmount && !tradePrice.isZero() ? quantity.times(tradePrice) : undefined;
  const value = [st('futures_amount_value'), inQuote(worth)] as const;
  /** What was typed, in the other units. */
  const counted = { base: [value], quote: [inCoins], cost: [inCoins, value] }[entry.investSide];
  const ordered = hasAmount ? figures : undefined;
  const cost = [st('trade_wallet_total_cost'), costOf(ordered)] as const;
  // The money of an order on its way is no longer there for the same amount again.
  const complaint = Number(entry.amount) > 0 && !entry.isSent && !isOrdering ? broken : undefined;
  // Only the first problem is shown as text, and it goes before a complaint about the order. The
  // other faulty exit fields are still marked through isWrong.
  const exitError = exits.shown.find(({ problem }) => problem)?.problem;

  // An order depends on the leverage, and on what the book gives it.
  const isBlocked = isChanging || (isByBook && best === undefined);
  // While the assets are loading this is undefined, so the order button is drawn rather than the
  // transfer button. A position in this pair also rules out "empty": its holder needs the order
  // button to close it, even with no balance left.
  const isEmpty = asset && !asset.positionMap[symbol.symbol]?.length && !checkHasAssets(symbol, asset);
  const shared =
    isShared && hasAmount
      ? {
          symbol,
          side,
          amount: quantity.toFixed(),
          ...sharedPricesOf(entry, form.price),
          isClosing: entry.isClosing,
        }
      : undefined;

  // Someone who may not trade sees the exit fields at once, as isReady isn't awaited for them. For
  // others a box of the same height holds each place until the terms are there, so the button
  // below doesn't jump.
  return (
    <View style={style.foot}>
      <SharePicker
        label={st('futures_share')}
        kind={kind}
        share={share}
        onChange={takeShare}
        disabled={!isReady || offered === '0' || parts < 1}
      />
      {/* What a return means hangs on the leverage. */}
      {exits.shown.map(({ exit, problem }) =>
        isReady || !mayTrade ? (
          <ExitField
            key={exit.mode}
            exit={exit}
            holding={exits.holding}
            onChange={exits.change}
            label={st(exit.mode === 'tp' ? 'word_take_profit' : 'futures_stop_loss')}
            isWrong={problem !== undefined}
            how={exits.howOf(exit)}
            onMore={exits.openMore}
          />
        ) : (
          <View key={exit.mode} style={style.exit} />
        ),
      )}
      {(exitError ?? complaint) && (
        <ErrorText style={style.error}>{(exitError ?? complaint)?.message}</ErrorText>
      )}
      <FootFigures
        onTransfer={mayTrade ? transfer : undefined}
        figures={[
          [st('balance_available_title'), inQuote(isReady ? form.available : undefined)],
          ...(showsAmount ? counted : []),
          // Whoever types the cost sees it above, unless it is that of each part.
          ...(showsCost && (entry.investSide !== 'cost' || entry.kind === 'grid') ? [cost] : []),
          [st('futures_fee_estimate'), feeText(worth, form.orderType === 'POST')],
          [
            st('est_liq_price'),
            liquidationOf(side, entry.isClosing ? undefined : ordered),
            explainLiquidation,
          ],
        ]}
      />
      {!mayTrade && <AccountButton />}
      {mayTrade && isEmpty && <TransferButton topUp={topUp} />}
      {mayTrade && !isEmpty && (
        <View style={style.buttons}>
          <VButton
            type={VButtonType.primary}
            text={title}
            loading={isOrdering || !isReady}
            disabled={isBlocked}
            onPress={send}
            style={[style.button, !isBlocked && (side === 'BUY' ? style.buy : style.sell)]}
          />
          {isShared && <ShareOrder order={shared} />}
        </View>
      )}
      {mayTrade && !isEmpty && missing && (
        <MissingTerm missing={missing} onRetry={() => askForTradeTerms(symbol.symbol)} />
      )}
    </View>
  );
};

/**
 * The colors for buying and selling are applied only while the button isn't blocked; otherwise
 * they would cover its disabled look.
 */
const styles = createStyles((t) => ({
  foot: { gap: 8 },
  // As high as the field that comes there.
  exit: { height: 68, borderRadius: 8, backgroundColor: t.bgSub },
  error: { ...font.label, color: t.error },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1, paddingHorizontal: 8 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
