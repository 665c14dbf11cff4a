import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { ErrorText } from '@/component/text/ErrorText';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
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
import { positionOpened$ } from '@/futures/screens/oneClick/positionOpened';
import { AccountButton } from '@/futures/screens/open/AccountButton';
import { TransferButton } from '@/futures/screens/open/TransferButton';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { GetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { OpeningButton } from './OpeningButton';
import type { OpeningEntry } from './openingEntry';
import { OpeningFigureRows } from './OpeningFigureRows';
import { useExitProblem } from './useExitProblem';
import type { useOneClickForm } from './useOneClickForm';
import { useMayHaveOpened } from './useOpening';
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
  const { symbol, displayedPair, entry, change, leverage, investInfo, exits, source, available, titles } =
    props;
  const { isReady } = props;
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
  const triggerPrice = figures.entryPriceFor(side);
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
  const problems = sides.map((openedSide) => exitProblem(openedSide, figures.entryPriceFor(openedSide)));
  // A take-profit above the current price fits a long position, but not a short one. With a button for each side, exits are only
  // wrong if they fit neither.
  const problem = problems.every(Boolean) ? problems[0] : undefined;

  /** Everything that `OpeningButton` needs to open the position. */
  const opening = {
    ...props,
    level: figures.level,
    latestPrice: figures.latestPrice,
    exits: exits.TPSL,
    exitProblem,
    available: available ?? '0',
    slippageOf,
    // Called after the position was opened, or if the outcome is unknown.
    clearForm: ({ status }: ChangeOutcome) => {
      // The user can turn off in the settings that the form is cleared. The next tap then opens the same position again.
      if (status === 'accepted' && !GetAppPreferences('createdOrderResetAmount')) return;
      props.clearSent({ invest: investInfo.invest, exits: exits.TPSL });
      // `share`: fraction of the maximum investment that the user has selected.
      change({ share: 0 });
    },
    onOpened: () => {
      positionOpened$.next();
      refreshAccountDetail();
      // Hides errors, such as a missing balance, until the user changes the form.
      change({ isSent: true });
    },
  };
  const mayHaveOpened = useMayHaveOpened(opening);
  const refetchMissing = () => {
    refetchTradeTerms(symbol.symbol);
    refetchOneClickBalance();
  };
  const buttons = () => {
    if (!hasAccount) return <AccountButton isPaidFromSpot />;
    // Balances below the coin's smallest displayed unit count as empty.
    const isEmpty =
      available !== undefined && Number(available) < 10 ** -getFuturesCoinPrecision(symbol.quote);
    // An unanswered request may have used the balance: the button stays, as a retry looks for that position.
    if (source.type === 'own' && isEmpty && !mayHaveOpened) return <TransferButton topUp={topUp} />;
    return (
      <View style={hasBothButtons && style.buttonPair}>
        {sides.map((openedSide) => (
          <OpeningButton
            key={openedSide}
            side={openedSide}
            title={titles[openedSide === 'BUY' ? 0 : 1]}
            figures={figures}
            opening={opening}
            isReady={isReady}
          />
        ))}
      </View>
    );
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
      {buttons()}
      {hasAccount && !isReady && (
        <MissingDataNotice text={st('error_code_FIGURE_UNKNOWN')} onRetry={refetchMissing} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  container: { gap: 8 },
  error: { ...font.label, color: t.error },
  buttonPair: { gap: 8 },
}));
