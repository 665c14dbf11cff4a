import { isVerifiedOrExempt } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { useFormDraft } from '@/component/form/FormScope';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type Exits, noExits } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { type InvestmentSource } from '@/futures/open/investmentSource';
import { investErrorInfo } from '@/futures/open/oneClick/investErrorInfo';
import { usePositionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { useInvestInfo } from '@/futures/open/openingChoices';
import { useInvestmentSource } from '@/futures/open/useInvestmentSource';
import { useTPSLOnOpen } from '@/futures/open/useTPSLOnOpen';
import { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import { useBBOState, useLiveBook } from '@/futures/screens/bestPrice/useBBOState';
import { useBookPrices } from '@/futures/screens/bestPrice/useBookPrices';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { displayedDecimals } from '@/market/pair/displayedDecimals';
import { toOptionalText } from '@/network/answer/fields';
import { toPadded } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useFuturesOrderType } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { emptyEntry, type OpeningEntry, withOrderMode } from './openingEntry';
import { modeOf, modesBySource } from './orderModes';
import { useDefaultInvest } from './useDefaultInvest';
import { useOpeningLeverage } from './useOpeningLeverage';

/** State of side, mode and price. */
const useOpeningEntry = (symbol: ExchangeSymbol, displayedPair: ExchangeSymbol, source: InvestmentSource) => {
  // `true`: this form supports one-click orders.
  const storedType = useFuturesOrderType(true);
  const [entered, setEntry] = useFormDraft(['side', 'isPostOnly'], () => emptyEntry(modeOf(storedType)));
  const modes = modesBySource[source.type];
  const entry: OpeningEntry = modes.includes(entered.mode) ? entered : { ...entered, mode: 'Market' };
  const { side, mode, price, isPriceChosen } = entry;
  useBookPrices({
    symbol: displayedPair,
    side,
    // Coin-margined pairs are displayed as another pair with its own order book. Their price is suggested below.
    field: mode === 'Limit' && displayedPair === symbol ? 'price' : undefined,
    onSuggest: (_, suggested) =>
      setEntry((last) => (last.isPriceChosen ? last : { ...last, price: suggested })),
  });
  const needsSuggestion = mode === 'Limit' && displayedPair !== symbol && price === '' && !isPriceChosen;
  const book = useLiveBook(symbol, needsSuggestion);
  const bestPrice = book && getBBOPrice(side, { direction: 'counterparty', level: 1 }, book);
  // Sets the state while rendering. The price then has a value, so this happens only once.
  if (bestPrice)
    setEntry((last) => ({ ...last, price: toPadded(bestPrice, displayedDecimals(displayedPair)) }));
  return {
    modes,
    entry,
    change: (part: Partial<OpeningEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part })),
  };
};

/** State of the investment, with its limits. */
const useOpeningMoney = (
  symbol: ExchangeSymbol,
  source: InvestmentSource,
  leverage: number,
  isActive: boolean,
) => {
  const { base, quote } = symbol;
  const hasAccount = useHasFuturesAccount();
  const limit = usePositionLimit({ base, quote, leverage, active: hasAccount && isActive }).value;
  const investMin = toOptionalText(limit?.min_invest);
  const investMax = toOptionalText(limit?.max_invest);
  const [enteredInvest, setInvestInfo] = useInvestInfo({
    coin: quote,
    defaultInvest: useDefaultInvest(symbol, leverage, investMin),
  });
  const getInvestInfo = (): InvestInfo => {
    // A bonus is invested as a whole.
    if (source.type === 'bonus') return { invest: source.amount };
    // Only the user's own balance can pay additional margin.
    return source.type === 'propTrading' ? { invest: enteredInvest.invest } : enteredInvest;
  };
  const investInfo = getInvestInfo();
  const balance = useOneClickBalance(quote, hasAccount);
  const getAvailable = () => {
    if (source.type === 'bonus') return source.amount;
    if (source.type === 'propTrading') return source.left;
    return balance === undefined ? undefined : new SafeDecimal(balance).toFixed();
  };
  const available = getAvailable();
  // The form starts with an amount. With an empty account that is no error, as the button then offers a deposit.
  const isAccountEmpty = source.type === 'own' && Number(available) === 0;
  const getProblem = () => {
    if (!limit || available === undefined || isAccountEmpty) return undefined;
    if (!(Number(investInfo.invest) > 0)) return undefined;
    return investErrorInfo({
      investInfo,
      available,
      investMin,
      investMax,
      quote: symbol.quoteDisplay,
      // The message names the minimum without the additional margin.
      pureInvestError: true,
      isBonus: source.type === 'bonus',
    }).error?.message;
  };
  return { investInfo, setInvestInfo, available, investMax, problem: getProblem() };
};

/** State of the one-click form, and all values that don't depend on the market price. */
export const useOneClickForm = (symbol: ExchangeSymbol) => {
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const {
    source,
    excluded,
    offered,
    hasEnded,
    isKnown: isSourceKnown,
  } = useInvestmentSource(symbol, useHasFuturesAccount());
  const { modes, entry, change } = useOpeningEntry(symbol, displayedPair, source);
  const kyc = useKycData();
  const needsIdentity =
    source.type === 'propTrading' &&
    source.kind === MultiRichOrderType.real &&
    kyc !== undefined &&
    !isVerifiedOrExempt(kyc);
  // `isKnown`: the maximum leverage is loaded.
  const { isKnown, ...leverageProps } = useOpeningLeverage(symbol, source);
  const { problem, ...investment } = useOpeningMoney(symbol, source, leverageProps.leverage, isKnown);
  const exits = useTPSLOnOpen();
  /** Clears the sent amount and exits. Those that the user has entered since belong to the next position. */
  const clearSent = useStableCallback((sent: Pick<InvestInfo, 'invest'> & { exits: Exits }) => {
    if (investment.investInfo.invest !== sent.invest) return;
    investment.setInvestInfo({ ...investment.investInfo, invest: '' });
    // `noExits` has an empty take-profit and an empty stop-loss, which replace both.
    if (exits.TPSL === sent.exits) exits.setTPSL(noExits);
  });
  return {
    displayedPair,
    source,
    /** All funds that the user can choose from. */
    offered,
    /** The selected source is loaded. Until then, `source` is the user's own balance. */
    isSourceKnown,
    /** The selected source doesn't accept this pair, has expired, or requires a verified identity. */
    isSourceUnusable: excluded !== undefined || hasEnded || needsIdentity,
    needsIdentity,
    /** The selected source, if it doesn't accept this pair. */
    excluded,
    modes,
    entry,
    change,
    bboState: useBBOState(symbol.symbol),
    leverageProps,
    ...investment,
    /** Error of the investment. Hidden once the position was sent, until the user changes the form. */
    problem: entry.isSent ? undefined : problem,
    exits,
    clearSent,
    chooseSide: (side: CustomOrderSide) => {
      // Clears the prices of all modes, and exits with a price, as those of one side don't fit the other one. `setTPSL` keeps
      // exits that aren't passed.
      change({ side, price: '', isPriceChosen: false, pricesOf: {} });
      exits.setTPSL(
        exits.TPSL.filter(({ by }) => exitUnits[by].isPrice).map((exit) => ({ ...exit, value: '' })),
      );
    },
    chooseMode: (mode: OneClickOrderMode) => change(withOrderMode(entry, mode)),
    /** The balance and the leverage are loaded. */
    isReady: isKnown && isSourceKnown && investment.available !== undefined,
  };
};
