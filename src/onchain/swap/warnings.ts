import { $stn } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { toWalletNormalPrice } from '@/onchain/amounts';
import { WalletParseErrorUtils } from '@/onchain/errors';
import type { WalletToken } from '@/onchain/records/tokens';
import { NORMAL_SLIPPAGE } from './settings';
import {
  canRetrySwap,
  isApproved,
  isEth,
  quotedAmountsOf,
  taxesOf,
  type SwapFacts,
  tokenToCheck,
  totalTaxOf,
  valueInUsd,
} from './swapFacts';
import { highTax, notableTax } from './tokenRisks';

export interface SwapWarning {
  message: string;
  /** Prevents the swap, as it would fail or lose the paid amount. */
  isDangerous?: boolean;
}

/** Error code of quotes: the ETH balance is too low for the fee, or for an amount of ETH and the fee. */
export const tooLittleEth = '40011200';

/** Percent. With lower limits, almost any price change makes the swap fail. */
const lowSlippage = 0.1;

const percentText = (percent: string) => `${$stn(percent)}%`;

/** False if one of the values is unknown. */
const isGreater = (value: string | undefined, limit: string | number | undefined): boolean =>
  new SafeDecimal(value ?? 'NaN').greaterThan(limit ?? 'NaN');

/** Problems with the balances for amount and fee. */
const balanceWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  // An earlier swap without a response may have used the balance. The retry searches for it first.
  if (canRetrySwap(facts)) return [];
  const { in_token, amount, balance, ethBalance, fees, quoteError } = facts;
  const isBalanceTooLow = isGreater(amount, balance);
  const amountWithFee = fees && new SafeDecimal(amount).plus(fees.fee).toFixed();
  // There are no `fees` without a quote. Errors before the approval don't count, as in `findWarnings`.
  const lacksEthForQuote = isApproved(facts) && errorCodeOf(quoteError) === tooLittleEth;
  return [
    !isBalanceTooLow &&
      isEth(in_token) &&
      fees !== undefined &&
      isGreater(amountWithFee, balance) && {
        message: st('trade_wallet_withdraw_quantity_too_low_for_gas', {
          // Rounded up, as the swap fails with less.
          amount: $stn(toWalletNormalPrice(fees.fee, 0, SafeDecimal.ROUND_UP)),
        }),
        isDangerous: true,
      },
    isBalanceTooLow && { message: st('trade_wallet_error_40010400_insufficient_balance'), isDangerous: true },
    (lacksEthForQuote || isGreater(fees?.fee, ethBalance)) && {
      message: st('trade_wallet_swap_gas_fee_over_eth_balance'),
      isDangerous: true,
    },
  ];
};

/**
 * Puts the token's name before a text about "this token". It could otherwise seem to be about the other token of the swap,
 * which the confirmation of an approval shows alone.
 */
export const aboutToken = ({ symbol }: Pick<WalletToken, 'symbol'>, text: string): string =>
  `${symbol} · ${text}`;

/** All problems of a swap, most important first. */
const findWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  const { out_token, quote, quoteError, fees, ethPrice, security, soldSecurity, isSecurityFailed } = facts;
  const { slippage = 'NaN', recommendedSlippage } = facts;
  const checkedToken = tokenToCheck(facts);
  // False if a token is sold for ETH: then, the sold token is checked.
  const isBought = checkedToken === out_token;
  const aboutChecked = (text: string) => aboutToken(checkedToken, text);
  const tax = taxesOf(facts).toSorted((a, b) => Number(b) - Number(a))[0] ?? 'NaN';
  const taxedToken = tax === soldSecurity?.sell_tax_percent ? facts.in_token : out_token;
  const feeValue = valueInUsd(fees?.fee ?? 'NaN', ethPrice);
  const bought = quotedAmountsOf(quote, out_token, totalTaxOf(facts));
  const boughtValue = valueInUsd(bought.amount, out_token.price);
  // A quote can be rejected because the payment isn't approved yet, which is no problem. `balanceWarnings` reports missing ETH.
  const isQuoteRejected =
    quoteError !== undefined && isApproved(facts) && errorCodeOf(quoteError) !== tooLittleEth;
  return [
    // Only purchases are prevented: users must be able to sell an unchecked token.
    isSecurityFailed && { message: aboutChecked(st('onchain_swap_unjudged')), isDangerous: isBought },
    isBought &&
      security?.is_honeypot === true && {
        message: st('trade_wallet_honeypot_token', { token: out_token.symbol }),
        isDangerous: true,
      },
    // Also before the approval, whose fee would be lost. Not dangerous, as the check can be wrong.
    soldSecurity?.is_honeypot === true && {
      message: aboutToken(facts.in_token, st('onchain_risk_honeypot')),
    },
    security?.is_liquidity_sufficient === false && {
      message: aboutChecked(st('trade_wallet_token_insufficient_liquidity')),
    },
    isGreater(tax, highTax) && {
      message: aboutToken(taxedToken, st('trade_wallet_trading_tax_too_high', { tax: percentText(tax) })),
    },
    security?.is_open_source === false && {
      message: aboutChecked(st('trade_wallet_not_opensource_contract')),
    },
    isQuoteRejected && {
      message: WalletParseErrorUtils.getErrorMessage(quoteError, st),
      isDangerous: true,
    },
    ...balanceWarnings(facts, st),
    isGreater(recommendedSlippage, slippage) && {
      message: st('trade_wallet_swap_try_higher_slippage'),
      // Taxes above the limit make the swap fail at any price.
      isDangerous: isGreater(bought.minAmount, bought.amount),
    },
    isGreater(tax, notableTax) && {
      message: aboutToken(taxedToken, st('trade_wallet_trading_tax_value', { tax: percentText(tax) })),
    },
    // A price of 0 is unknown, like a missing one.
    isGreater(out_token.price, 0) &&
      isGreater(feeValue, boughtValue) && { message: st('trade_wallet_network_fee_more_than_buying_value') },
    new SafeDecimal(slippage).lessThan(lowSlippage) && { message: st('trade_wallet_slippage_too_low') },
    // The limit also covers the taxes, which the displayed amount already excludes.
    isGreater(new SafeDecimal(slippage).minus(totalTaxOf(facts)).toFixed(), NORMAL_SLIPPAGE) && {
      message: st('trade_wallet_slippage_too_high', { slippage: percentText(slippage) }),
    },
    isBought &&
      security !== undefined &&
      security.is_honeypot === undefined && {
        message: st('onchain_swap_unknown_trap', { token: out_token.symbol }),
      },
  ];
};

/**
 * At most three warnings: the service's own about the bought token, the most important other one, and the first that prevents the
 * swap.
 */
export const warningsOf = (facts: SwapFacts, st: Translate): SwapWarning[] => {
  const all = findWarnings(facts, st).filter((warning) => warning !== false);
  const { out_token } = facts;
  const alert = out_token.is_show_alert
    ? { message: aboutToken(out_token, st('onchain_token_risky')) }
    : undefined;
  const blockingWarning = all.find(({ isDangerous }) => isDangerous);
  return [...new Set([alert, all[0], blockingWarning])].filter((warning) => warning !== undefined);
};
