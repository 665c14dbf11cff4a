import { useState } from 'react';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { LocalStorage } from '@/base/store/LocalStorage';
import { useQuery } from '@/network/query/useQuery';
import { currentValueOf } from '@/network/store/currentValueOf';
import { getCardFiatList } from '@/wallet/cardPurchase/cardService';

const storageKey = 'KEY_QUICK_BUY_FIAT';

/** Currency for payments: the last choice, or the one in which values are displayed. */
export const useQuickBuyFiat = () => {
  const { data, error, refetch } = useQuery({ key: ['card', 'fiats'], queryFn: getCardFiatList });
  const { currency } = useExchangeRate();
  const [selectedFiat, selectFiat] = useState(() => currentValueOf(LocalStorage.get(storageKey)));
  const list = data?.list?.length ? data.list : undefined;
  const find = (code: string) => list?.find((fiat) => fiat.toLowerCase() === code.toLowerCase());
  return {
    hasFailed: !data && error !== null,
    retry: () => void refetch(),
    fiatList: list?.map((code) => ({ title: code, type: code })),
    /** Empty while loading, if the user has never selected one. */
    fiat: selectedFiat || (find(currency) ?? find('USD') ?? list?.[0] ?? ''),
    setFiat: (code: string) => {
      selectFiat(code);
      LocalStorage.set(storageKey, code);
    },
    /** Whether users need a phone number for purchases. */
    checkPhone: data?.check_phone ?? true,
  };
};
