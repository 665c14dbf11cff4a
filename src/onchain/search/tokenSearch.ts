import { useDebounced } from '@/component/form/useDebounced';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { WalletAccountService } from '@/onchain/requests';

/** Whether a text matches a token: part of its symbol or name, or its whole contract address. */
export const matchesToken = (
  { token_address, symbol, name }: { token_address: string; symbol: string; name: string },
  text: string,
): boolean => {
  const wanted = text.trim().toLowerCase();
  const address = readAddress(wanted);
  if (address) return token_address === address;
  return symbol.toLowerCase().includes(wanted) || name.toLowerCase().includes(wanted);
};

/** Tokens that match a text, or popular ones without a text. */
export const useTokenSearch = (text: string) => {
  const keyword = useDebounced(text.trim());
  const question = keyword
    ? WalletAccountService.queryToken(keyword)
    : WalletAccountService.getRecommendTokenList();
  const found = useQuery(question);
  return { ...found, isWaiting: found.isLoading || keyword !== text.trim() };
};
