import { day, minute } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { money } from '../exchange/money';
import { feeOptionsAt, type Gas } from './chain/blocks';
import { hashOf } from './chain/transactions';
import { routerAddress } from './money/quotes';
import { toUnits } from './money/units';
import { gasFor, type Onchain } from './operations/operations';
import { type ChainToken, chainTokens, eth, oddTokens, tokenOfCoin } from './tokens';

const requireTokenOf = (coin: string): ChainToken => {
  const found = tokenOfCoin(coin);
  if (!found) throw new Error(`The chain has no ${coin}`);
  return found;
};
const strangers = [`0x${'7e57'.repeat(10)}`, `0x${'b0a7'.repeat(10)}`] as const;

/** Plays the history of the demo account's on-chain wallet. One transfer is still pending because of its low fee. */
export const playDemoChain = ({ events }: ExchangeCore, onchain: Onchain, userId: string, now: number) => {
  const start = events.now();
  const after = (days: number, act: () => void) => events.at(start + days * day, act);
  const [usdt, usdc, link] = [requireTokenOf('USDT'), requireTokenOf('USDC'), requireTokenOf('LINK')];
  const meme = chainTokens.find(({ coin, address }) => coin === address) ?? link;
  const wallet = onchain.walletOf(userId);

  const withFastFees = (limit: bigint) => {
    const [, , fast] = feeOptionsAt(events.now());
    const gas: Gas = { base: 0n, priority: 0n, ...fast?.fees, limit };
    return { userId, gas };
  };
  const receive = (token: ChainToken, amount: string) =>
    onchain.deliver({
      from: { ledgerAccount: houseAccount, address: strangers[0] },
      to: wallet,
      token,
      amount: money(amount),
      hash: hashOf(`${token.address} ${amount}`),
      why: 'transfer',
      of: 'demo',
    });
  const swap = (token: ChainToken, amount: string, bought: ChainToken, slippage = '1') => {
    const { least } = onchain.quote(token, money(amount), bought, slippage);
    onchain.swap(withFastFees(gasFor.swap(token, bought)), { token, amount: money(amount), bought, least });
  };
  const approve = (token: ChainToken, amount: string) =>
    onchain.approve(
      withFastFees(gasFor.approve()),
      token,
      BigInt(toUnits(token, money(amount))),
      routerAddress,
    );
  const send = (token: ChainToken, amount: string) =>
    onchain.transfer(withFastFees(gasFor.transfer(token)), token, money(amount), strangers[1]);

  after(1, () => receive(eth, '2.4'));
  after(2, () => receive(usdt, '850.25'));
  after(4, () => swap(eth, '0.6', usdc));
  after(6, () => approve(usdc, '900'));
  after(6.1, () => swap(usdc, '400', link));
  after(9, () => send(usdt, '120'));
  after(11, () => swap(eth, '0.15', meme, '3'));
  // Unsolicited token with a misleading name.
  after(14, () => receive(oddTokens.falseEth, '5'));
  after(16, () => receive(oddTokens.speck, '48000000'));
  after(18, () => {
    onchain.failNext();
    swap(usdc, '100', eth);
  });
  after(21, () => {
    const { id } = onchain.transfer(
      { userId, gas: { base: 1n, priority: 1n, limit: gasFor.transfer(eth) } },
      eth,
      money('0.25'),
      strangers[1],
    );
    events.at(events.now() + minute, () => {
      const [, , fast] = feeOptionsAt(events.now());
      if (fast) onchain.replace(userId, id, fast.fees, true);
    });
  });
  after(25, () => receive(oddTokens.whole, '2'));
  events.at(now - 20 * minute, () => {
    const gas = { base: 2_000_000_000n, priority: 50_000_000n, limit: gasFor.transfer(usdt) };
    onchain.transfer({ userId, gas }, usdt, money('75'), strangers[1]);
  });
};
