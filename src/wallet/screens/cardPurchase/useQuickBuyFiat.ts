import { useState } from 'react';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useQuery } from '@/network/query/useQuery';
import { currentValueOf } from '@/network/store/currentValueOf';
import { LocalStorage } from '@/network/store/LocalStorage';
import { getCardFiatList } from '@/wallet/cardPurchase/cardService';

const storedAs = 'KEY_QUICK_BUY_FIAT';

/** The currency in which the user pays: the last choice, or the one in which they see values. */
export const useQuickBuyFiat = () => {
  const { data, error, refetch } = useQuery({ key: ['card', 'fiats'], ask: getCardFiatList });
  const { currency } = useExchangeRate();
  const [chosen, choose] = useState(() => currentValueOf(LocalStorage.get(storedAs)));
  const list = data?.list?.length ? data.list : undefined;
  const find = (code: string) => list?.find((fiat) => fiat.toLowerCase() === code.toLowerCase());
  return {
    hasFailed: !data && error !== null,
    retry: () => void refetch(),
    fiatList: list?.map((code) => ({ title: code, type: code })),
    fiat: chosen || (find(currency) ?? find('USD') ?? list?.[0] ?? ''),
    setFiat: (code: string) => {
      choose(code);
      LocalStorage.set(storedAs, code);
    },
    checkPhone: data?.check_phone ?? true,
  };
};
