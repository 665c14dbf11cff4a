import { useState } from 'react';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { ETH_ADDRESS, toToken, WALLET_FIXED_TOKEN_LIST, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useWholeToken } from '@/onchain/token/useWholeToken';
import { withPrice } from './swapFacts';

interface Pair {
  in_token?: WalletToken;
  out_token?: WalletToken;
}

/** The chain's own coin. */
export const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', name: 'Ethereum' });

/** A token of which only the address is known so far. */
const tokenAt = (text: string | undefined): WalletToken | undefined => {
  const token_address = readAddress(text);
  if (token_address === ETH_ADDRESS) return eth;
  return token_address ? toToken({ token_address }) : undefined;
};

/** What is offered beside a token until the user chooses: the first that every wallet lists. */
const partnerOf = (token: WalletToken | undefined): WalletToken | undefined =>
  tokenAt(WALLET_FIXED_TOKEN_LIST.find((address) => address !== token?.token_address));

/** What a page is opened with, and what takes the place that is left. */
const beginWith = (opened: { in_token?: string; out_token?: string } = {}): Pair => {
  const wanted = tokenAt(opened.out_token);
  const in_token = tokenAt(opened.in_token) ?? partnerOf(wanted);
  const isSame = in_token?.token_address === wanted?.token_address;
  return { in_token, out_token: wanted && !isSame ? wanted : partnerOf(in_token) };
};

/** How often prices are asked for: once a block. */
const blockTime = 12_000;

/** The two tokens of a swap, with their prices. They never are the same one. */
export const useSwapTokens = (opened?: { in_token?: string; out_token?: string }) => {
  const [pair, setPair] = useState(() => beginWith(opened));
  const chosen = [pair.in_token, pair.out_token].filter((token) => token !== undefined);
  const prices = useQuery({
    ...WalletAccountService.getAssetPriceList(chosen.map(({ token_address }) => token_address).toSorted()),
    enabled: chosen.length > 0,
    pollEvery: blockTime,
    // Each is found by its own address.
    keepLast: true,
  });
  const [paid, bought] = [useWholeToken(pair.in_token), useWholeToken(pair.out_token)];
  const latest = (token: WalletToken | undefined) => token && withPrice(token, prices.data);
  const turned = { in_token: pair.out_token, out_token: pair.in_token };
  const choose = (side: keyof Pair, token: WalletToken) => {
    const other = side === 'in_token' ? pair.out_token : pair.in_token;
    setPair(other?.token_address === token.token_address ? turned : { ...pair, [side]: token });
  };
  return {
    in_token: latest(paid.token),
    out_token: latest(bought.token),
    isUncountable: paid.isUncountable || bought.isUncountable,
    /** What is asked for them. */
    asked: [prices, paid.asked, bought.asked],
    choose,
    turn: () => setPair(turned),
  };
};
