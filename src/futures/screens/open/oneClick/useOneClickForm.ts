import { isVerifiedOrExempt } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type Exits, noExits } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { useInvestmentSource } from '@/futures/open/useInvestmentSource';
import { useTPSLOnOpen } from '@/futures/open/useTPSLOnOpen';
import { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import { useBBOState } from '@/futures/screens/bestPrice/useBBOState';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import type { CustomOrderSide } from '@/order/terms';
import { withOrderMode } from './openingEntry';
import { useOpeningEntry } from './useOpeningEntry';
import { useOpeningLeverage } from './useOpeningLeverage';
import { useOpeningMoney } from './useOpeningMoney';

/**
 * State of the form that opens a futures position with one click, and all values that don't depend on the market price. `source`
 * pays for the position: the user's own balance, a bonus, or funds of the exchange in prop trading.
 */
export const useOneClickForm = (symbol: ExchangeSymbol) => {
  const displayedPair = useSymbolForFuturesMode(symbol, symbol.options?.futuresMode);
  const { source, excludedSource, offered, hasSourceExpired, isSourceKnown } = useInvestmentSource(
    symbol,
    useHasFuturesAccount(),
  );
  const { modes, entry, change } = useOpeningEntry(symbol, displayedPair, source);
  const kyc = useKycData();
  const needsIdentity =
    source.type === 'propTrading' &&
    source.kind === MultiRichOrderType.real &&
    kyc !== undefined &&
    !isVerifiedOrExempt(kyc);
  const { isKnown: isLeverageKnown, ...leverageProps } = useOpeningLeverage(symbol, source);
  const { problem, ...investment } = useOpeningMoney(symbol, source, leverageProps.leverage, isLeverageKnown);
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
    /** All sources that the user can choose from. */
    offered,
    /** The selected source is loaded. Until then, `source` is the user's own balance. */
    isSourceKnown,
    /** The selected source doesn't accept this pair, has expired, or requires a verified identity. */
    isSourceUnusable: excludedSource !== undefined || hasSourceExpired || needsIdentity,
    needsIdentity,
    /** The selected source, if it doesn't accept this pair. */
    excludedSource,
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
      // Clears the prices of all modes and exits, as those of one side don't fit the other one.
      change({ side, price: '', isPriceChosen: false, pricesOf: {} });
      const exitsAtPrice = exits.TPSL.filter(({ by }) => exitUnits[by].isPrice);
      // Only replaces these exits. One in another unit, such as a return in percent, stays.
      exits.setTPSL(exitsAtPrice.map((exit) => ({ ...exit, value: '' })));
    },
    chooseMode: (mode: OneClickOrderMode) => change(withOrderMode(entry, mode)),
    /** The balance and the leverage are loaded. */
    isReady: isLeverageKnown && isSourceKnown && investment.available !== undefined,
  };
};
