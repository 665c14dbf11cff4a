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
  mainSecurityOf,
  mainTokenOf,
  quotedAmountsOf,
  taxesOf,
  type SwapFacts,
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
const findBalanceWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  // An earlier swap without a response may have used the balance. The retry searches for it first.
  if (canRetrySwap(facts)) return [];
  const { in_token, amount, balance, ethBalance, fees, quoteError } = facts;
  const isBalanceTooLow = isGreater(amount, balance);
  const amountWithFee = fees && new SafeDecimal(amount).plus(fees.fee).toFixed();
  // Without a quote there are no `fees` to compare, but its error says the same. Errors before the approval don't count.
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

/** Puts the token's name before a text about "this token", as a swap has two: "PEPE · This token …". */
export const aboutToken = ({ symbol }: Pick<WalletToken, 'symbol'>, text: string): string =>
  `${symbol} · ${text}`;

/** The higher one of the taxes that the contracts of both tokens take, in percent; "NaN" if none is known. */
const highestTaxOf = (facts: SwapFacts) => {
  // The paid token has a tax on its sale, the received one on its purchase.
  const tax = taxesOf(facts).toSorted((a, b) => Number(b) - Number(a))[0] ?? 'NaN';
  return {
    tax,
    taxedToken: tax === facts.paidSecurity?.sell_tax_percent ? facts.in_token : facts.out_token,
  };
};

/** Warnings about honeypots: tokens that can be bought, but not sold. */
const findHoneypotWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  const { in_token, out_token, paidSecurity, receivedSecurity } = facts;
  return [
    receivedSecurity?.is_honeypot === true && {
      message: st('trade_wallet_honeypot_token', { token: out_token.symbol }),
      isDangerous: true,
    },
    // The user already owns this token, and can try to sell it, as the check can be wrong. Also shown before the approval, whose fee
    // would be lost.
    paidSecurity?.is_honeypot === true && {
      message: aboutToken(in_token, st('onchain_risk_honeypot')),
    },
  ];
};

/** Serious risks of the tokens. Most are about the main token: the bought one or, in a sale for ETH, the sold one. */
const findTokenWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  const mainSecurity = mainSecurityOf(facts);
  const aboutMainToken = (text: string) => aboutToken(mainTokenOf(facts), text);
  const isPurchase = !isEth(facts.out_token);
  const { tax, taxedToken } = highestTaxOf(facts);
  return [
    // Only purchases are prevented: users must be able to sell an unchecked token.
    facts.isSecurityFailed && {
      message: aboutMainToken(st('onchain_swap_unjudged')),
      isDangerous: isPurchase,
    },
    ...findHoneypotWarnings(facts, st),
    mainSecurity?.is_liquidity_sufficient === false && {
      message: aboutMainToken(st('trade_wallet_token_insufficient_liquidity')),
    },
    isGreater(tax, highTax) && {
      message: aboutToken(taxedToken, st('trade_wallet_trading_tax_too_high', { tax: percentText(tax) })),
    },
    mainSecurity?.is_open_source === false && {
      message: aboutMainToken(st('trade_wallet_not_opensource_contract')),
    },
  ];
};

/** Whether there is no quote for another reason than a missing approval or missing ETH, which have their own messages. */
export const isQuoteRejected = (facts: SwapFacts): boolean =>
  facts.quoteError !== undefined && isApproved(facts) && errorCodeOf(facts.quoteError) !== tooLittleEth;

/** Problems with the slippage limit, the taxes and the fee. */
const findCostWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  const { out_token, quote, fees, ethPrice, slippage = 'NaN', recommendedSlippage } = facts;
  const { tax, taxedToken } = highestTaxOf(facts);
  const totalTax = totalTaxOf(facts);
  const received = quotedAmountsOf(quote, out_token, totalTax);
  // The taxes alone reduce the received amount below the minimum.
  const failsAtCurrentPrice = isGreater(received.minAmount, received.amount);
  const feeValue = valueInUsd(fees?.fee ?? 'NaN', ethPrice);
  const receivedValue = valueInUsd(received.amount, out_token.price);
  // A price of 0 is unknown, like a missing one.
  const isPriceKnown = isGreater(out_token.price, 0);
  // The slippage limit has to cover the taxes, too. Only the rest of it allows a worse price.
  const allowedPriceChange = new SafeDecimal(slippage).minus(totalTax).toFixed();
  return [
    isGreater(recommendedSlippage, slippage) && {
      message: st('trade_wallet_swap_try_higher_slippage'),
      isDangerous: failsAtCurrentPrice,
    },
    isGreater(tax, notableTax) && {
      message: aboutToken(taxedToken, st('trade_wallet_trading_tax_value', { tax: percentText(tax) })),
    },
    isPriceKnown &&
      isGreater(feeValue, receivedValue) && {
        message: st('trade_wallet_network_fee_more_than_buying_value'),
      },
    new SafeDecimal(slippage).lessThan(lowSlippage) && { message: st('trade_wallet_slippage_too_low') },
    isGreater(allowedPriceChange, NORMAL_SLIPPAGE) && {
      message: st('trade_wallet_slippage_too_high', { slippage: percentText(slippage) }),
    },
  ];
};

/** All problems of a swap, most important first. */
const findWarnings = (facts: SwapFacts, st: Translate): (SwapWarning | false)[] => {
  const { out_token, quoteError, receivedSecurity } = facts;
  const isHoneypotUnknown = receivedSecurity !== undefined && receivedSecurity.is_honeypot === undefined;
  return [
    ...findTokenWarnings(facts, st),
    isQuoteRejected(facts) && {
      message: WalletParseErrorUtils.getErrorMessage(quoteError, st),
      isDangerous: true,
    },
    ...findBalanceWarnings(facts, st),
    ...findCostWarnings(facts, st),
    isHoneypotUnknown && { message: st('onchain_swap_unknown_trap', { token: out_token.symbol }) },
  ];
};

/**
 * At most three warnings: that of the server about the received token, the most important other one, and the first that prevents
 * the swap.
 */
export const warningsOf = (facts: SwapFacts, st: Translate): SwapWarning[] => {
  const warnings = findWarnings(facts, st).filter((warning) => warning !== false);
  const { out_token } = facts;
  const serverWarning = out_token.is_show_alert
    ? { message: aboutToken(out_token, st('onchain_token_risky')) }
    : undefined;
  const blockingWarning = warnings.find(({ isDangerous }) => isDangerous);
  return [...new Set([serverWarning, warnings[0], blockingWarning])].filter(
    (warning) => warning !== undefined,
  );
};
