import { catchError, map, of } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { type Data, dataOf, numberOf, recordsOf, textOf, timeOf } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { hosts } from '@/network/request/ask';
import { Network } from '@/network/request/Network';

/** Something about bots that is on for a while. */
export interface BotBanner {
  title: string;
  text?: string;
  note?: string;
  /** The one figure that it is about: "+5%". */
  figure?: string;
  picture?: string;
  /** Where more of it stands. */
  url?: string;
  /** Milliseconds; 0 where it has no end. */
  endTime: number;
}

const toBanner = (sent: Data): BotBanner[] => {
  const title = textOf(sent.title);
  // Most have none.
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

/** What is on now, in the user's language or else in English. Mostly nothing is, and there is no file. */
export const botBanners = (): Question<BotBanner[]> => {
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
