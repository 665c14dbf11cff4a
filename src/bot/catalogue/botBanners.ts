import { catchError, map, of } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { type Data, dataOf, numberOf, recordsOf, textOf, timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

/** A temporary announcement about bots. */
export interface BotBanner {
  title: string;
  text?: string;
  note?: string;
  /** Highlighted value, such as "+5%". */
  figure?: string;
  picture?: string;
  /** Page with details. */
  url?: string;
  /** Milliseconds; 0 if it never ends. */
  endTime: number;
}

const toBanner = (sent: Data): BotBanner[] => {
  const title = textOf(sent.title);
  // Undefined for most banners.
  const endTime = numberOf(timeOf(sent.end_time));
  if (!title || (endTime > 0 && endTime <= now())) return [];
  return [
    {
      title,
      text: textOf(sent.text),
      note: textOf(sent.note),
      figure: textOf(sent.figure),
      picture: textOf(sent.picture),
      url: textOf(sent.url),
      endTime,
    },
  ];
};

/** Current banners in the user's language, or else in English. Usually the file doesn't exist. */
export const botBanners = (): ServerQuery<BotBanner[]> => {
  const { locale } = localeData.read();
  return {
    key: ['botBanners', locale],
    ask: () =>
      Network.getCDN(`${hosts().CONFIG_HOST}/bot_banners.json`).pipe(
        map(dataOf),
        map((file) => recordsOf(file[locale] ?? file.en).flatMap(toBanner)),
        catchError(() => of([])),
      ),
    freshFor: 10 * minute,
  };
};
