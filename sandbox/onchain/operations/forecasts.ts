// Simulates the estimates before on-chain operations.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { baseFeeAt, feeOptionsAt, feesToWire } from '../chain/blocks';
import { routerAddress, slippageFor } from '../money/quotes';
import { fromUnits, toUnits } from '../money/units';
import { eth, priceOfToken, requireToken, textOfNumber } from '../tokens';
import { gasFor } from './operations';

// Requests and responses contain amounts and fees in the smallest unit of their coin, such as wei, and slippages in percent.

type Handler = (context: RequestContext) => unknown;

const gasPrice: Handler = ({ exchange: { market, events } }) => {
  const now = events.now();
  const [, medium] = feeOptionsAt(now);
  return {
    base_fee: String(baseFeeAt(now)),
    priority_fee: String(medium?.fees.priority ?? 0n),
    eth_usd_price: textOfNumber(priceOfToken(market, eth, now) ?? 0),
    options: feeOptionsAt(now).map(({ type, fees, wait_seconds }) => ({
      type,
      ...feesToWire(fees),
      wait_seconds,
    })),
  };
};

const approveStatus: Handler = ({ exchange: { onchain }, userId, query }) => {
  const [token, amount] = [requireToken(query.token_address), BigInt(query.amount ?? 0)];
  const allowance = onchain.allowanceOf(userId, token);
  const isPending = onchain
    .historyOf(userId)
    .some(
      ({ chainAction, status }) =>
        status === 'pending' &&
        chainAction.type === 'approve' &&
        chainAction.token === token &&
        chainAction.units >= amount,
    );
  const statusWithoutAllowance = isPending ? 'pending' : 'unapproved';
  return {
    approve_status: allowance >= amount ? 'approved' : statusWithoutAllowance,
    contract_address: routerAddress,
    allowance: String(allowance),
  };
};

/** Estimates before an operation, as GET requests. */
export const forecasts: Record<string, Handler> = {
  gas_price: gasPrice,
  recommend_slippage: ({ exchange: { market, events }, query }) => ({
    slippage: slippageFor(market, requireToken(query.token_address), events.now()),
  }),
  approve_status: approveStatus,
};

const swapRoute: Handler = ({ exchange: { onchain }, userId, body }) => {
  const [token, boughtToken] = [requireToken(body.in_token), requireToken(body.out_token)];
  const [amount, slippage] = [fromUnits(token, body.in_amount), String(body.slippage)];
  const gas = gasFor.swap(token, boughtToken);
  // For ETH, the same balance has to pay the amount and the fee.
  if (token === eth && !onchain.canPay(userId, amount, gas))
    throw new RejectedRequestError(40011200, 'amount and fee are more than there is');
  const quote = onchain.quote(token, amount, boughtToken, slippage);
  return {
    in_token: token.address,
    out_token: boughtToken.address,
    in_amount: body.in_amount,
    out_amount: toUnits(boughtToken, quote.amount),
    min_out_amount: toUnits(boughtToken, quote.minAmount),
    slippage,
    gas_limit: String(gas),
    contract_address: routerAddress,
    price_impact_percent: (quote.impact * 100).toFixed(2),
  };
};

/** Estimates before an operation, as POST requests. */
export const simulations: Record<string, Handler> = {
  swap_route: swapRoute,
  simulate_approve: ({ body }) => {
    // Rejects unknown tokens. The fee is the same for all others.
    requireToken(body.token_address);
    return { gas_limit: String(gasFor.approve()) };
  },
  simulate_transfer: ({ body }) => ({
    gas_limit: String(gasFor.transfer(requireToken(body.token_address))),
  }),
};
