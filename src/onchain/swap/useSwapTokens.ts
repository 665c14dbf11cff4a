import { useChoice } from '@/component/form/FormScope';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { ETH_ADDRESS, toToken, WALLET_FIXED_TOKEN_LIST, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { useCompleteToken } from '@/onchain/token/useCompleteToken';
import { withPrice } from './swapFacts';

interface Pair {
  /** Token that the user pays with. */
  in_token?: WalletToken;
  /** Token that the user receives. */
  out_token?: WalletToken;
}

export const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', name: 'Ethereum' });

/** Token by address. Its other data is loaded later. */
const tokenAt = (text: string | undefined): WalletToken | undefined => {
  const token_address = readAddress(text);
  if (token_address === ETH_ADDRESS) return eth;
  return token_address ? toToken({ token_address }) : undefined;
};

/** Default for the other side of a swap: ETH, or USDT if `token` is ETH. */
const defaultPartnerOf = (token: WalletToken | undefined): WalletToken | undefined =>
  tokenAt(WALLET_FIXED_TOKEN_LIST.find((address) => address !== token?.token_address));

/** Initial tokens from the page's parameters. Defaults replace a missing token, and the received one if both are the same. */
const initialPairOf = (initialTokens: { in_token?: string; out_token?: string } = {}): Pair => {
  const requestedToken = tokenAt(initialTokens.out_token);
  const in_token = tokenAt(initialTokens.in_token) ?? defaultPartnerOf(requestedToken);
  const isSame = in_token?.token_address === requestedToken?.token_address;
  return { in_token, out_token: requestedToken && !isSame ? requestedToken : defaultPartnerOf(in_token) };
};

/** Milliseconds between updates of the prices: one block. */
const blockTime = 12_000;

/** Selected tokens of a swap with their current prices. The two always differ. */
export const useSwapTokens = (initialTokens?: { in_token?: string; out_token?: string }) => {
  const [pair, setPair] = useChoice('pair', initialPairOf(initialTokens));
  const selectedTokens = [pair.in_token, pair.out_token].filter((token) => token !== undefined);
  const prices = useQuery({
    ...WalletAccountService.getAssetPriceList(
      selectedTokens.map(({ token_address }) => token_address).toSorted(),
    ),
    enabled: selectedTokens.length > 0,
    refetchInterval: blockTime,
    // Prices are looked up by address, so those of the previous tokens do no harm.
    keepPreviousData: true,
  });
  const [paid, received] = [useCompleteToken(pair.in_token), useCompleteToken(pair.out_token)];
  const latest = (token: WalletToken | undefined) => token && withPrice(token, prices.data);
  const reversed = { in_token: pair.out_token, out_token: pair.in_token };
  /** Reverses the pair if the token is that of the other side. */
  const selectToken = (side: keyof Pair, token: WalletToken) => {
    const otherToken = side === 'in_token' ? pair.out_token : pair.in_token;
    setPair(otherToken?.token_address === token.token_address ? reversed : { ...pair, [side]: token });
  };
  return {
    in_token: latest(paid.token),
    out_token: latest(received.token),
    /** A token whose contract has no decimals, so amounts can't be converted. */
    tokenWithoutDecimals: [paid, received].find(({ hasNoDecimals }) => hasNoDecimals)?.token,
    /** Queries for prices and token data. */
    tokenQueries: [prices, paid.tokenQuery, received.tokenQuery],
    selectToken,
    reversePair: () => setPair(reversed),
  };
};
