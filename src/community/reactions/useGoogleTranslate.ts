import { useState } from 'react';
import { map } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { hosts, queryWithBody } from '@/network/request/requests';

/** Translates a text into the app's language on demand. The original stays if there is no translation. */
export const useGoogleTranslate = (content: string) => {
  const target = useLocale();
  const key = ['community', 'translation', target, content];
  // Another text or language shows the original again.
  const [requestedKey, setRequestedKey] = useState('');
  const isRequested = requestedKey === String(key);
  const { data, isFetching, isError, refetch } = useQuery({
    key,
    queryFn: () =>
      queryWithBody(`${hosts().kolPApi}/translation`, { target, content }).pipe(
        map((response) => toOptionalText(toRecordOrEmpty(response).data) ?? content),
      ),
    enabled: isRequested,
    staleTime: Infinity,
  });
  return {
    /** Empty until the translation has loaded: show the original then. */
    translatedContent: isRequested ? (data ?? '') : '',
    translating: isRequested && isFetching,
    onPressTranslate: () => {
      if (!isRequested) setRequestedKey(String(key));
      else if (isError) void refetch();
    },
  };
};
