/*
 * Loads a JSON file from the configuration host and returns its download address and end time,
 * with the title and content in the current locale.
 */
import { map } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { hosts } from '@/trade_api/requests';

/**
 * Falls back to English if the locale has no text, and gives `undefined` if `texts` isn't a
 * record.
 */
const textIn = (texts: unknown, locale: string) =>
  isRecord(texts) ? (textOf(texts[locale]) ?? textOf(texts.en)) : undefined;

/** What users in the United States are told of their move, and where the edition is that they move to. */
export const useMoveUSConfigure = (enabled = true) => {
  const locale = useLocale();
  // The key lacks the locale, so the stored title and content must keep all their languages.
  const { data: file } = useQuery({
    key: ['wallet', 'move', 'file'],
    ask: () =>
      Network.getCDN<Data>(`${hosts().CONFIG_HOST}/move_us_config.json`).pipe(
        map(({ download_url, end_time, title, content }) => ({
          downloadUrl: textOf(download_url),
          endTime: numberOf(end_time),
          title,
          content,
        })),
      ),
    enabled,
  });
  // Stays undefined until there is data. Picking the texts here lets a changed locale take effect
  // without another request.
  return file && { ...file, title: textIn(file.title, locale), content: textIn(file.content, locale) };
};
