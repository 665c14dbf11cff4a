/*
 * Works out what the entered position comes to and draws the buttons that open it. The entry
 * price, typed or from the market, together with the amount and the leverage gives the value, the
 * quantity and the liquidation price of each side. Prices are held as the user sees them, turned
 * into real ones for the calculation and turned back for display. A press goes to `useOpening`,
 * and a successful opening reports back through `change` and `exits`, which belong to the form
 * above.
 */
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useShownTicker } from '@/market/ticker/useShownTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences, useAppPreferences } from '@/trade_api/choices/appPreferences';
import type { Funding } from '../../../oneClick/funding';
import { openingInWork } from '../../../oneClick/positionChanges';
import type { SimpleFuturesProcessor } from '../../../oneClick/SimpleFuturesProcessor';
import type { InvestInfo } from '../../../oneClick/SimpleFuturesTPSLUtils';
import { useLeverageTiers } from '../../../pair/leverageTiers';
import { calcuLiquidationPrice } from '../../../pair/liquidationPrice';
import { type CustomOrderSide, oppositeOf } from '../../../terms/orders';
import { openExitsOfOpening } from '../../exits/openOneClickExits';
import { DepositButton } from '../../order/DepositButton';
import { FootFigures } from '../../order/FootFigures';
import { useMayTrade } from '../../order/useMayTrade';
import { ChoiceRow } from '../ChoiceRow';
import { useExitText } from '../exits/useExitText';
import { useLiquidationText } from '../position/liquidationText';
import { SlippageRow, useAdvisedSlippage } from '../SlippageRow';
import { AccountButton } from './AccountButton';
import { type OpeningEntry, realPriceOf } from './openingEntry';
import { isWaitingMode } from './orderModes';
import { useExitProblem } from './useExitProblem';
import { useOpening } from './useOpening';

/** What the exchange recommends nearly everywhere. */
const usualSlippage = '0.005';

/** Where there is a button for each side. */
const liquidationNames = {
  BUY: 'one_click_liquidation_long',
  SELL: 'one_click_liquidation_short',
} as const;

interface Props {
  /**
   * The pair that is traded. It differs from `shown` when the user knows it by another name.
   */
  symbol: ExchangeSymbol;
  /** The pair by whose name and prices the user knows it. */
  shown: ExchangeSymbol;
  /**
   * Its mode is already one that the funding allows.
   */
  entry: OpeningEntry;
  change: (part: Partial<OpeningEntry>) => void;
  leverage: number;
  investInfo: InvestInfo;
  exits: ReturnType<typeof SimpleFuturesProcessor.useTPSLOnOpen>;
  funding: Funding;
  /** Nothing until it is known. */
  available?: string;
  /** What the buttons say, buying first. */
  titles: readonly [string, string];
  /**
   * While false, the buttons show as loading.
   */
  isReady: boolean;
}

/** What follows the market: what the position comes to, and the buttons that open it. The fields above stay as they are. */
export const OpeningFoot = (props: Props) => {
  const { symbol, shown, entry, change, leverage, investInfo, exits, funding, available, titles } = props;
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const mayTrade = useMayTrade();
  const { mode, side } = entry;
  const symbolMode = symbol.options?.futuresMode;
  const { quote, quoteDisplay: coin } = symbol;
  const latestPrice = useShownTicker(symbol)?.latest;
  // May be undefined before the first ticker, or empty text before a price is typed. `isKnown`
  // below is false for both.
  const entryPrice = isWaitingMode(mode) ? entry.price : latestPrice;
  const tiers = useLeverageTiers(symbol.symbol, mayTrade).data;
  const exitText = useExitText(shown, coin);
  const exitProblem = useExitProblem({ symbol, investInfo, leverage, entryPrice, exits: exits.TPSL });
  const liquidationText = useLiquidationText(shown);
  const advised = useAdvisedSlippage(symbol, side, mode === 'OneClick');
  // The user's own choice goes before the advice, and the advice before the usual value. Advice is
  // asked for in the `OneClick` mode.
  const slippage = entry.slippage ?? advised ?? usualSlippage;
  // The key is made from the pair, so an opening in work on one pair doesn't block the buttons of
  // another.
  const isOpening = useBusy(openingInWork(symbol.symbol));
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const below = useAppPreferences('SFTradeButtonSetting');

  // Unknown money goes in as '0'. The buttons are loading in that case, because `isReady` needs
  // `available`.
  const open = useOpening({
    ...props,
    exits: exits.TPSL,
    available: available ?? '0',
    slippage,
    latestPrice,
    exitProblem,
    // `isSent` hides the exit problem and the amount error for the order just sent. The preference
    // is read at this moment, not at the last render; if it is off, spreading `false` adds
    // nothing.
    onOpened: () => {
      exits.clearTPSLValue();
      change({ isSent: true, ...(GetAppPreferences('createdOrderResetAmount') && { share: 0 }) });
    },
  });

  // An amount of 100 at a leverage of 10 gives a value of 1000. With a real price of 50000 the
  // quantity is 1000 / 50000 = 0.02.
  const value = new SafeDecimal(investInfo.invest).times(leverage);
  // Guards the division below: a missing, empty or zero price never reaches `div`. Without a
  // quantity, the size and the liquidation price read '--'.
  const isKnown = Number(entryPrice) > 0 && value.greaterThan(0);
  const quantity = isKnown ? value.div(realPriceOf(symbol, entryPrice ?? 0)) : undefined;
  // Takes the side as the user sees it. When `shown` is another pair, the traded one runs the
  // other way, so `BUY` is calculated as a short. The result is then turned back into the terms of
  // `shown`.
  const liquidationOf = (opened: CustomOrderSide): string => {
    if (!quantity || !tiers) return '--';
    const isInverted = shown !== symbol;
    const price = calcuLiquidationPrice({
      leverageConfigs: tiers.rows,
      position: quantity,
      avgPrice: realPriceOf(symbol, entryPrice ?? 0),
      side: (isInverted ? oppositeOf(opened) : opened) === 'BUY' ? 'long' : 'short',
      assets: new SafeDecimal(investInfo.invest).plus(new SafeDecimal(investInfo.reverseMargin)),
    });
    return liquidationText({ price: parsePriceForMode(price.toFixed(), shown, symbolMode), latestPrice });
  };
  // With the numbers above, an ordinary pair shows the quantity, 0.02 of its base coin. A
  // coin-margined one shows the value, which is already counted in the coin.
  const size = () => {
    if (!quantity) return '--';
    // What a coin-margined pair trades are dollars: users think of the coin.
    return shown === symbol
      ? `${$num(quantity, { precision: symbol.amount })} ${symbol.baseDisplay}`
      : `${$num(value, { precision: getFuturesCoinPrecision(quote) })} ${coin}`;
  };
  // Decides how many buttons and liquidation figures there are: both sides, or the one picked in
  // the form's tabs.
  const sides: readonly CustomOrderSide[] = hasBothButtons ? ['BUY', 'SELL'] : [side];
  // One message is shown for all sides: the first found, with buying asked first.
  const problem = sides.map(exitProblem).find(Boolean);

  const button = (opened: CustomOrderSide) => {
    const title = titles[opened === 'BUY' ? 0 : 1];
    // The keys are the values of the `SFTradeButtonSetting` preference, which picks one as the
    // second line of the button. `None` gives undefined, which leaves the title alone.
    const notes = {
      None: undefined,
      BuySellPrice: entryPrice ? $num(entryPrice, { precision: shown.precision }) : '--',
      LiqPrice: liquidationOf(opened),
    };
    const note = notes[below];
    return (
      <VButton
        key={opened}
        block
        type={VButtonType.primary}
        text={note === undefined ? title : `${title}\n${note}`}
        loading={isOpening || !props.isReady}
        onPress={() => void open(opened, title)}
        style={[style.button, opened === 'BUY' ? style.buy : style.sell]}
      />
    );
  };
  // The order of the checks matters: without the right to trade, the account comes before any
  // question of money. A balance still loading doesn't bring up the deposit button, as
  // `Number(undefined)` is NaN and not 0. Bonus and stage money skip that check.
  const buttons = () => {
    if (!mayTrade) return <AccountButton />;
    if (funding.source === 'own' && Number(available) === 0) return <DepositButton />;
    return <View style={hasBothButtons && style.both}>{sides.map(button)}</View>;
  };

  return (
    <View style={style.foot}>
      <ChoiceRow
        name={$st('exits_button')}
        value={`${exitText(exits.TPSL.profit)} / ${exitText(exits.TPSL.loss)}`}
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
      {mode === 'OneClick' && (
        <SlippageRow slippage={slippage} advised={advised} onChange={(next) => change({ slippage: next })} />
      )}
      {problem && !entry.isSent && (
        <Text role="alert" style={style.error}>
          {problem}
        </Text>
      )}
      <FootFigures
        figures={[
          [
            $st('balance_available_title'),
            available === undefined
              ? '--'
              : `${$num(available, { precision: getFuturesCoinPrecision(quote) })} ${coin}`,
          ],
          [$st('one_click_size'), size()],
          ...sides.map(
            (opened) =>
              [
                $st(hasBothButtons ? liquidationNames[opened] : 'est_liq_price'),
                liquidationOf(opened),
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
  button: { flexShrink: 1 },
  buy: { backgroundColor: t.increase },
  sell: { backgroundColor: t.decrease },
}));
