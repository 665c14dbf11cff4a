import { useState } from 'react';
import { map } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import { dataOf, textOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { askWithBody, hosts } from '@/network/request/ask';

/** Brings a text into the app's language, once that is wanted. What can't be translated stays as it is. */
export const useGoogleTranslate = (content: string) => {
  const target = useLocale();
  const key = ['community', 'translation', target, content];
  const [wanted, setWanted] = useState('');
  const isWanted = wanted === String(key);
  const { data, isFetching, isError, refetch } = useQuery({
    key,
    ask: () =>
      askWithBody(`${hosts().kolPApi}/translation`, { target, content }).pipe(
        map((reply) => textOf(dataOf(reply).data) ?? content),
      ),
    enabled: isWanted,
    freshFor: Infinity,
  });
  return {
    translatedContent: isWanted ? (data ?? '') : '',
    translating: isWanted && isFetching,
    onPressTranslate: () => {
      if (!isWanted) setWanted(String(key));
      else if (isError) void refetch();
    },
  };
};
