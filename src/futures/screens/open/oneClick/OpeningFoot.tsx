/*
 * Renders the price-dependent lower part of the one-click form: exits, slippage, figures and the
 * opening buttons. For each side an entry price is chosen first; quantity, liquidation price, the
 * note on the button and the shared order all derive from it, so they agree with each other. The
 * investment times the leverage gives the position's value, which is the same for both sides.
 * Where the displayed pair differs from the traded one, sides and prices are translated between
 * the two on the way. A tap hands the side and title to the function from `useOpening`, and its
 * `onOpened` callback then updates the form through `change`.
 */
import type { useTPSLOnOpen } from '../../../open/useTPSLOnOpen';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { usualSlippage } from '@/market/depth/slippage';
import { useShownTicker } from '@/market/ticker/useShownTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import { refreshAccountDetail } from '../../../account/futuresAccount';
import type { Funding } from '../../../open/funding';
import { openingInWork } from '../../../open/openOneClick';
import type { InvestInfo } from '../../../exits/SimpleFuturesTPSLUtils';
import { useLeverageTiers } from '../../../pair/leverageTiers';
import { calcuLiquidationPrice } from '../../../pair/liquidationPrice';
import { getBBOPrice } from '../../../terms/bboTiers';
import { type CustomOrderSide, oppositeOf } from '../../../terms/orders';
import { openExitsOfOpening } from '../../exits/openExits';
import { type BBOState, useLiveBook } from '../../pieces/bestPrice/useBBOState';
import { FootFigures } from '../../pieces/FootFigures';
import { ShareOrder } from '../ShareOrder';
import { useTopUp } from '../../pieces/useTopUp';
import { TransferButton } from '../byHand/TransferButton';
import { explainLiquidation } from '../../pieces/explainLiquidation';
import { useMayTrade } from '../../pieces/useMayTrade';
import { ChoiceRow } from '../../pieces/ChoiceRow';
import { useExitText } from '../../exits/useExitText';
import { useLiquidationText } from '../../pieces/liquidationText';
import { positionOpened$ } from '../../pieces/positionOpened';
import { SlippageRow, useAdvisedSlippage } from '../../pieces/SlippageRow';
import { AccountButton } from '../../pieces/AccountButton';
import { type OpeningEntry, realPriceOf } from './openingEntry';
import { isWaitingMode } from '../../../terms/oneClick';
import { useExitProblem } from './useExitProblem';
import { useOpening } from './useOpening';

/** Where there is a button for each side. */
const liquidationNames = {
  BUY: 'one_click_liquidation_long',
  SELL: 'one_click_liquidation_short',
} as const;
const slippageNames = { BUY: 'one_click_slippage_long', SELL: 'one_click_slippage_short' } as const;

interface Props {
  bboState: BBOState;
  symbol: ExchangeSymbol;
  /** The pair by whose name and prices the user knows it. */
  shown: ExchangeSymbol;
  entry: OpeningEntry;
  /**
   * Takes only the fields to replace. Nested values such as `slippage` therefore have to be passed
   * whole, with the other side's entry copied in.
   */
  change: (part: Partial<OpeningEntry>) => void;
  leverage: number;
  investInfo: InvestInfo;
  exits: ReturnType<typeof useTPSLOnOpen>;
  funding: Funding;
  /** Nothing until it is known. */
  available?: string;
  /** What the buttons say, buying first. */
  titles: readonly [string, string];
  isReady: boolean;
}

/** What follows the market: what the position comes to, and the buttons that open it. The fields above stay as they are. */
export const OpeningFoot = (props: Props) => {
  const { symbol, shown, entry, bboState, change, leverage, investInfo, exits, funding, available } = props;
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const mayTrade = useMayTrade();
  const { mode, side } = entry;
  const symbolMode = symbol.options?.futuresMode;
  const { quote, quoteDisplay: coin } = symbol;
  const latestPrice = useShownTicker(symbol)?.latest;
  // The tier setting counts in limit mode only. In other modes it may remain switched on without
  // affecting the price.
  const isByBook = mode === 'Limit' && bboState.isOn;
  const book = useLiveBook(symbol, isByBook);
  /** Each button takes the level of its own direction. */
  const levelPriceOf = (opened: CustomOrderSide) =>
    book && getBBOPrice(opened, bboState.tier, book)?.toFixed(shown.precision);
  // Picks the price by priority: the order book level, then the typed price in waiting modes,
  // otherwise the latest market price. When the book is in use, a missing level yields undefined
  // rather than falling back to the typed price, which is what blocks the button below.
  const entryPriceOf = (opened: CustomOrderSide) => {
    if (isByBook) return levelPriceOf(opened);
    return isWaitingMode(mode) ? entry.price : latestPrice;
  };
  // Price for the side selected in the form. Exits are checked and edited against this one, even
  // when buttons for both sides are shown.
  const entryPrice = entryPriceOf(side);
  const tiers = useLeverageTiers(symbol.symbol, mayTrade).data;
  const exitText = useExitText(shown, coin);
  const exitProblem = useExitProblem(
    { symbol, investInfo, leverage, triggerPrice: entryPrice === undefined ? undefined : String(entryPrice) },
    exits.TPSL,
  );
  const liquidationText = useLiquidationText(shown);
  // Both sides are requested on every render, even if only one button is shown, because hooks must
  // run in the same order each time. The last argument is true only in the mode that shows
  // slippage rows.
  const [bought, sold] = [
    useAdvisedSlippage(symbol, 'BUY', mode === 'OneClick'),
    useAdvisedSlippage(symbol, 'SELL', mode === 'OneClick'),
  ];
  // Advice is fetched for sides of the traded pair but looked up by the side on the button. If the
  // displayed pair is the inverse, buying the coin means selling dollars on the traded pair, so
  // the two values swap.
  const advised = shown === symbol ? { BUY: bought, SELL: sold } : { BUY: sold, SELL: bought };
  // The user's own value wins, then the advice for this side, then the general default. `??` keeps
  // an entered 0 instead of replacing it.
  const slippageOf = (opened: CustomOrderSide) => entry.slippage[opened] ?? advised[opened] ?? usualSlippage;
  // The key holds the symbol but no side, so sending one side puts both buttons into the loading
  // state.
  const isOpening = useBusy(openingInWork(symbol.symbol));
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const below = useAppPreferences('SFTradeButtonSetting');
  const isShared = useAppPreferences('shareParamsFollowOrder');
  const topUp = useTopUp(symbol, true);

  // The explicit fields come after the spread props so that they override them: `exits` becomes
  // the plain list and a balance still loading becomes '0'.
  const open = useOpening({
    ...props,
    level: isByBook ? { tier: bboState.tier, priceOf: levelPriceOf } : undefined,
    exits: exits.TPSL,
    available: available ?? '0',
    slippageOf,
    latestPrice,
    exitProblem,
    // The investment stays in the form, and so do the exits that guard it.
    onOpened: () => {
      positionOpened$.next();
      refreshAccountDetail();
      // `isSent` hides the exit problem under the slippage rows. The selected share returns to 0
      // only if the setting asks for it; otherwise the spread of a falsy value adds nothing.
      change({ isSent: true, ...(GetAppPreferences('createdOrderResetAmount') && { share: 0 }) });
    },
  });

  // Size in the quote coin of the traded pair: 100 invested at leverage 20 gives 2000.
  const value = new SafeDecimal(investInfo.invest).times(leverage);
  // Converts the value into the base of the traded pair. A value of 2000 at a converted price of
  // 50000 gives 0.04. Without a price or an investment the result is undefined, which callers show
  // as '--'.
  const quantityOf = (opened: CustomOrderSide): SafeDecimal | undefined => {
    // A missing price turns into 0, fails the check on the next line and so never reaches the
    // division.
    const price = entryPriceOf(opened) ?? 0;
    return Number(price) > 0 && value.greaterThan(0) ? value.div(realPriceOf(symbol, price)) : undefined;
  };
  // Computes in terms of the traded pair, then converts the result for display. Stays '--' until
  // both the quantity and the leverage tiers are known.
  const liquidationOf = (opened: CustomOrderSide): string => {
    const quantity = quantityOf(opened);
    if (!quantity || !tiers) return '--';
    const isInverted = shown !== symbol;
    // Side and average price must both refer to the traded pair: a BUY on an inverted pair is
    // calculated as a short. The additional margin counts as assets, since it also backs the
    // position.
    const price = calcuLiquidationPrice({
      leverageConfigs: tiers.rows,
      position: quantity,
      avgPrice: realPriceOf(symbol, entryPriceOf(opened) ?? 0),
      side: (isInverted ? oppositeOf(opened) : opened) === 'BUY' ? 'long' : 'short',
      assets: new SafeDecimal(investInfo.invest).plus(new SafeDecimal(investInfo.reverseMargin)),
    });
    return liquidationText({ price: parsePriceForMode(price.toFixed(), shown, symbolMode), latestPrice });
  };
  const size = () => {
    const quantity = quantityOf(side);
    if (!quantity) return '--';
    // What a coin-margined pair trades are dollars: users think of the coin.
    return shown === symbol
      ? `${$num(quantity, { precision: symbol.amount })} ${symbol.baseDisplay}`
      : `${$num(value, { precision: getFuturesCoinPrecision(quote) })} ${coin}`;
  };
  /** With money beside the investment, more is at stake, and the position is worth fewer times that. */
  const reserved = (): (readonly [string, string])[] => {
    const whole = new SafeDecimal(investInfo.invest).plus(new SafeDecimal(investInfo.reverseMargin));
    if (!(Number(investInfo.reverseMargin) > 0) || !value.greaterThan(0)) return [];
    // Example: 100 invested at leverage 20 with 50 of additional margin gives 2000 / 150 = 13.33…,
    // rounded up to 13.34.
    const times = value.div(whole).toDecimalPlaces(2, SafeDecimal.ROUND_UP).toFixed();
    return [
      [$st('sf_invest_principal'), `${$num(whole, { precision: getFuturesCoinPrecision(quote) })} ${coin}`],
      [$st('sf_invest_real_leverage'), `${$num(times)}x`],
    ];
  };
  const sides: readonly CustomOrderSide[] = hasBothButtons ? ['BUY', 'SELL'] : [side];
  const problems = sides.map(exitProblem);
  // Exits by price fit one direction only: with a button for each, that is no fault.
  const problem = problems.every(Boolean) ? problems[0] : undefined;

  // Builds the button for one side from that side's own price and quantity, as the two sides can
  // differ when priced by the book.
  const button = (opened: CustomOrderSide) => {
    const title = props.titles[opened === 'BUY' ? 0 : 1];
    const price = entryPriceOf(opened);
    const quantity = quantityOf(opened);
    // The setting selects one of these by key. `None` gives undefined, which leaves the title on a
    // single line.
    const notes = {
      None: undefined,
      BuySellPrice: price ? $num(price, { precision: shown.precision, pad: true }) : '--',
      LiqPrice: liquidationOf(opened),
    };
    const note = notes[below];
    // Its level is not known while the book stands still.
    const isBlocked = isByBook && price === undefined;
    // A blocked button also loses its buy or sell colour. Sending and loading data are shown
    // through `loading` instead, so they keep the colour.
    return (
      <View key={opened} style={style.row}>
        <VButton
          type={VButtonType.primary}
          text={note === undefined ? title : `${title}\n${note}`}
          loading={isOpening || !props.isReady}
          disabled={isBlocked}
          onPress={() => void open(opened, title)}
          style={[style.button, !isBlocked && (opened === 'BUY' ? style.buy : style.sell)]}
        />
        {isShared && (
          <ShareOrder
            order={
              quantity && {
                symbol: shown,
                side: opened,
                // What a coin-margined pair trades are dollars: others follow the coin.
                amount: (shown === symbol ? quantity : value).toFixed(shown.amount),
                price: isWaitingMode(mode) ? String(price) : undefined,
              }
            }
          />
        )}
      </View>
    );
  };
  // The order of the checks matters: the account comes first, then the empty balance. While the
  // balance is loading, `Number(undefined)` is NaN and not 0, so the opening buttons are shown
  // rather than the transfer button. A bonus never leads to the transfer button.
  const buttons = () => {
    if (!mayTrade) return <AccountButton />;
    if (funding.source === 'own' && Number(available) === 0) return <TransferButton topUp={topUp} />;
    return <View style={hasBothButtons && style.both}>{sides.map(button)}</View>;
  };

  // Changing the slippage of one side copies the existing entries first, so the other side keeps
  // its value. The exit problem disappears once `isSent` is set.
  return (
    <View style={style.foot}>
      <ChoiceRow
        name={$st('exits_button')}
        value={exits.TPSL.map(exitText).join(' / ')}
        onPress={() =>
          openExitsOfOpening({
            symbol,
            side,
            leverage,
            investInfo,
            orderMode: mode,
            triggerPrice: entryPrice === undefined ? undefined : String(entryPrice),
            exits: exits.TPSL,
            onEnter: exits.setTPSL,
          })
        }
      />
      {mode === 'OneClick' &&
        sides.map((opened) => (
          <SlippageRow
            key={opened}
            name={hasBothButtons ? $st(slippageNames[opened]) : undefined}
            slippage={slippageOf(opened)}
            advised={advised[opened]}
            onChange={(next) => change({ slippage: { ...entry.slippage, [opened]: next } })}
          />
        ))}
      {problem && !entry.isSent && (
        <Text role="alert" style={style.error}>
          {problem}
        </Text>
      )}
      <FootFigures
        // Only the user's own money can be topped up.
        onTransfer={mayTrade && funding.source === 'own' ? topUp.onPress : undefined}
        figures={[
          [
            $st('balance_available_title'),
            available === undefined
              ? '--'
              : `${$num(available, { precision: getFuturesCoinPrecision(quote) })} ${coin}`,
          ],
          ...reserved(),
          [$st('one_click_size'), size()],
          ...sides.map(
            (opened) =>
              [
                $st(hasBothButtons ? liquidationNames[opened] : 'est_liq_price'),
                liquidationOf(opened),
                explainLiquidation,
              ] as const,
          ),
        ]}
      />
      {buttons()}
    </View>
  );
};

const styles = createStyles((t) => ({
  foot: { gap: 8 },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
  both: { gap: 8 },
  row: { flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
