import { useDebounced } from '@/component/form/useDebounced';
import { useQuery } from '@/network/query/useQuery';
import { readAddress } from '@/onchain/address';
import { WalletAccountService } from '@/onchain/requests';

/** Whether a text matches a token: part of its symbol or name, or its whole contract address. */
export const matchesToken = (
  { token_address, symbol, name }: { token_address: string; symbol: string; name: string },
  text: string,
): boolean => {
  const searchText = text.trim().toLowerCase();
  const address = readAddress(searchText);
  if (address) return token_address === address;
  return symbol.toLowerCase().includes(searchText) || name.toLowerCase().includes(searchText);
};

/** Tokens that match a text, or popular ones without a text. */
export const useTokenSearch = (text: string) => {
  const keyword = useDebounced(text.trim());
  const searchQuery = keyword
    ? WalletAccountService.queryToken(keyword)
    : WalletAccountService.getRecommendTokenList();
  const result = useQuery(searchQuery);
  return { ...result, isWaiting: result.isLoading || keyword !== text.trim() };
};
