import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { type InvestmentSource } from '@/futures/open/investmentSource';
import { investErrorInfo } from '@/futures/open/oneClick/investErrorInfo';
import { usePositionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { useInvestInfo } from '@/futures/open/openingChoices';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useDefaultInvest } from './useDefaultInvest';

/** The investment in the one-click form, with its limits and its error. */
export const useOpeningMoney = (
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
