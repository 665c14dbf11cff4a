import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { ErrorText } from '@/component/text/ErrorText';
import { isExitSet } from '@/futures/exits/exit';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { refetchOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import type { InvestmentSource } from '@/futures/open/investmentSource';
import { refetchTradeTerms } from '@/futures/open/useFutureTradeParams';
import type { useTPSLOnOpen } from '@/futures/open/useTPSLOnOpen';
import type { BBOState } from '@/futures/screens/bestPrice/useBBOState';
import { ChoiceRow } from '@/futures/screens/components/ChoiceRow';
import { SlippageRow } from '@/futures/screens/components/SlippageRow';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { openExitsOfOpening } from '@/futures/screens/exits/openExitsOfOpening';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { AccountButton } from '@/futures/screens/open/AccountButton';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { OpeningButtons } from './OpeningButtons';
import type { OpeningEntry } from './openingEntry';
import { OpeningFigureRows } from './OpeningFigureRows';
import { useExitProblem } from './useExitProblem';
import type { useOneClickForm } from './useOneClickForm';
import { useOpeningFigures } from './useOpeningFigures';
import { useSlippageLimits } from './useSlippageLimits';

/** Labels for a form with a button for each side. */
const slippageNames = { BUY: 'one_click_slippage_long', SELL: 'one_click_slippage_short' } as const;

interface Props {
  bboState: BBOState;
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as displayed, with its prices. */
  displayedPair: ExchangeSymbol;
  entry: OpeningEntry;
  change: (part: Partial<OpeningEntry>) => void;
  leverage: number;
  investInfo: InvestInfo;
  /** Take-profit and stop-loss of the new position. */
  exits: ReturnType<typeof useTPSLOnOpen>;
  /** Clears the form after a position was sent. */
  clearSent: ReturnType<typeof useOneClickForm>['clearSent'];
  source: InvestmentSource;
  /** Undefined while loading. */
  available?: string;
  /** Maximum investment of the pair at this leverage. */
  investMax?: string;
  /** Texts of the buttons, buy first. */
  titles: readonly [string, string];
  /** The balance and the leverage are loaded. */
  isReady: boolean;
}

/**
 * The part of the one-click form that depends on the market price: exits, slippage limit, figures of the new position, and the
 * buttons that open it. Separate, so that price updates don't render the fields above.
 */
export const OpeningFooter = (props: Props) => {
  const { symbol, displayedPair, entry, change, leverage, investInfo, exits, source } = props;
  const { available, clearSent, titles, isReady } = props;
  const { mode, side } = entry;
  const { quoteDisplay: coin } = symbol;
  const st = useStr();
  const style = useStyle(styles);
  const hasAccount = useHasFuturesAccount();
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const topUp = useTopUp(symbol, { isOneClick: true });
  const transfer = () => {
    getTradeDependencyInstance().report('futures_trade_transfer_click');
    topUp.onPress();
  };
  const exitText = useExitText(displayedPair, coin);
  const { recommended, slippageOf } = useSlippageLimits(props);
  const figures = useOpeningFigures(props);
  // Exits are compared with the expected entry price.
  const triggerPrice = figures.expectedPriceOf(side);
  const feeType = figures.feeTypeOf(side);
  const exitProblem = useExitProblem({ symbol, investInfo, leverage, triggerPrice, feeType }, exits.TPSL);
  const openExits = useStableCallback(() =>
    openExitsOfOpening({
      symbol,
      side,
      leverage,
      investInfo,
      orderMode: mode,
      triggerPrice,
      feeType,
      isPricedByBook: figures.level !== undefined,
      exits: exits.TPSL,
      isForBothSides: hasBothButtons,
      isPaidByBonus: source.type === 'bonus',
      onEnter: exits.setTPSL,
    }),
  );

  const sides: readonly CustomOrderSide[] = hasBothButtons ? ['BUY', 'SELL'] : [side];
  const problems = sides.map((openedSide) => exitProblem(openedSide, figures.expectedPriceOf(openedSide)));
  // A take-profit above the current price fits a long position, but not a short one. With a button for each side, exits are only
  // wrong if they fit neither.
  const problem = problems.every(Boolean) ? problems[0] : undefined;

  const refetchMissing = () => {
    refetchTradeTerms(symbol.symbol);
    refetchOneClickBalance();
  };

  return (
    <View style={style.container}>
      <ChoiceRow
        name={st('exits_button')}
        value={exits.TPSL.some(isExitSet) ? exits.TPSL.map(exitText).join(' / ') : st('not_set')}
        onPress={openExits}
      />
      {mode === 'OneClick' &&
        sides.map((openedSide) => (
          <SlippageRow
            key={openedSide}
            name={hasBothButtons ? st(slippageNames[openedSide]) : undefined}
            slippage={slippageOf(openedSide)}
            recommended={recommended[openedSide]}
            isNarrow
            onChange={(next) => change({ slippage: { ...entry.slippage, [openedSide]: next } })}
          />
        ))}
      {problem && !entry.isSent && <ErrorText style={style.error}>{problem}</ErrorText>}
      <OpeningFigureRows
        {...props}
        sides={sides}
        figures={figures}
        // Only the user's own funds can be topped up.
        onTransfer={hasAccount && source.type === 'own' ? transfer : undefined}
      />
      {hasAccount ? (
        <OpeningButtons
          opening={{
            symbol,
            displayedPair,
            entry,
            change,
            investInfo,
            leverage,
            source,
            exits: exits.TPSL,
            exitProblem,
            slippageOf,
            level: figures.level,
            latestPrice: figures.latestPrice,
          }}
          available={available}
          clearSent={clearSent}
          sides={sides}
          titles={titles}
          figures={figures}
          isReady={isReady}
          topUp={topUp}
        />
      ) : (
        <AccountButton isPaidFromSpot />
      )}
      {hasAccount && !isReady && (
        <MissingDataNotice text={st('error_code_FIGURE_UNKNOWN')} onRetry={refetchMissing} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  container: { gap: 8 },
  error: { ...font.label, color: t.error },
}));
