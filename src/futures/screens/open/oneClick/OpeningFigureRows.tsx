import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import type { InvestmentSource } from '@/futures/open/investmentSource';
import { OrderFigureRows } from '@/futures/screens/components/OrderFigureRows';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marginFormat } from '@/market/pair/marginFormat';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { maxInvestOf } from './maxInvest';
import type { OpeningEntry } from './openingEntry';
import type { useOpeningFigures } from './useOpeningFigures';

/** Labels for a form with a button for each side. */
const liquidationNames = {
  BUY: 'one_click_liquidation_long',
  SELL: 'one_click_liquidation_short',
} as const;
const maximumNames = { BUY: 'future_can_buy', SELL: 'future_can_sell' } as const;
const feeNames = { BUY: 'one_click_fee_long', SELL: 'one_click_fee_short' } as const;

type FigureRow = readonly [name: string, value: string, explain?: () => void];

interface Props {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The same pair, except for coin-margined ones: these trade dollars for a coin, but are displayed as the coin in dollars. */
  displayedPair: ExchangeSymbol;
  entry: Pick<OpeningEntry, 'side'>;
  /** The sides for which the form has a button. */
  sides: readonly CustomOrderSide[];
  leverage: number;
  investInfo: InvestInfo;
  source: InvestmentSource;
  /** Undefined while loading. */
  available?: string;
  /** Maximum investment of the pair at this leverage. */
  investMax?: string;
  figures: ReturnType<typeof useOpeningFigures>;
  /** Opens a transfer that increases the available balance. */
  onTransfer?: () => void;
}

/** Balance, size, fees and liquidation price of a new position, above its buttons. */
export const OpeningFigureRows = (props: Props) => {
  const { symbol, displayedPair, entry, sides, leverage, investInfo, source, available, figures } = props;
  // `value`: size of the position in the quote coin. `totalInvested`: the investment with the additional margin.
  const { value, totalInvested } = figures;
  const { quoteDisplay: coin } = symbol;
  const st = useStr();
  const num = useNum();
  const feeText = useFeeText(symbol);
  const showsAmount = useAppPreferences('showOrderAmount');
  const formatMargin = (amount: Numeric) => `${num(amount, marginFormat(symbol.quote))} ${coin}`;

  const maximumRows = (): FigureRow[] => {
    // A bonus can only be used as a whole.
    if (source.type === 'bonus' || available === undefined) return [];
    const maximum = formatMargin(maxInvestOf(props).times(leverage));
    return sides.map((side) => [st(maximumNames[side]), maximum]);
  };

  /** Size of the position and what it is worth, such as 0.5 BTC and 30,000 USDT. */
  const amountRows = (): FigureRow[] => {
    const quantity = figures.quantityOf(entry.side);
    const inBase = quantity ? `${num(quantity, { precision: symbol.amount })} ${symbol.baseDisplay}` : '--';
    const inQuote = quantity ? formatMargin(value) : '--';
    // The traded base of coin-margined pairs is the dollar, so the amount of the coin is the one in the quote.
    const isCoinMargined = displayedPair !== symbol;
    return [
      [st('futures_amount'), isCoinMargined ? inQuote : inBase],
      [st('futures_amount_value'), isCoinMargined ? inBase : inQuote],
    ];
  };

  /** Additional margin (`reverseMargin`) increases the amount at risk and lowers the effective leverage. */
  const additionalMarginRows = (): FigureRow[] => {
    const hasAdditionalMargin = Number(investInfo.reverseMargin) > 0;
    if (!hasAdditionalMargin || !value.greaterThan(0)) return [];
    const effectiveLeverage = value.div(totalInvested).toDecimalPlaces(2, SafeDecimal.ROUND_UP).toFixed();
    const explainLeverage = () =>
      showExplanation({
        title: st('sf_invest_real_leverage'),
        content: st('sf_invest_real_leverage_tips'),
      });
    return [
      [st('sf_invest_principal'), formatMargin(totalInvested)],
      [st('sf_invest_real_leverage'), `${num(effectiveLeverage)}x`, explainLeverage],
    ];
  };

  /** With a limit price, one side can be a maker while the other one trades at once, so the fees differ. */
  const feeRows = (): FigureRow[] => {
    const [firstType = 'taker', ...otherTypes] = sides.map(figures.feeTypeOf);
    if (otherTypes.every((type) => type === firstType))
      return [[st('futures_fee_estimate'), feeText(value, firstType)]];
    return sides.map((side) => [st(feeNames[side]), feeText(value, figures.feeTypeOf(side))]);
  };

  const liquidationRows = sides.map((side): FigureRow => [
    st(sides.length > 1 ? liquidationNames[side] : 'est_liq_price'),
    figures.liquidationOf(side),
    explainLiquidation,
  ]);
  return (
    <OrderFigureRows
      onTransfer={props.onTransfer}
      figures={[
        [st('balance_available_title'), num(available, { ...balanceFormat(available, symbol.quote), coin })],
        ...additionalMarginRows(),
        ...(showsAmount ? [...maximumRows(), ...amountRows()] : []),
        ...feeRows(),
        ...liquidationRows,
      ]}
    />
  );
};
