import { catchError, map, of } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import {
  type Data,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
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

const toBanner = (record: Data): BotBanner[] => {
  const title = toOptionalText(record.title);
  // Most banners have no end.
  const endTime = toNumberOrZero(toTimestamp(record.end_time));
  if (!title || (endTime > 0 && endTime <= now())) return [];
  return [
    {
      title,
      text: toOptionalText(record.text),
      note: toOptionalText(record.note),
      figure: toOptionalText(record.figure),
      picture: toOptionalText(record.picture),
      url: toOptionalText(record.url),
      endTime,
    },
  ];
};

/** Current banners in the user's language, or else in English. Usually the file doesn't exist. */
export const botBanners = (): ServerQuery<BotBanner[]> => {
  const { locale } = localeData.read();
  return {
    key: ['botBanners', locale],
    queryFn: () =>
      Network.getCDN(`${hosts().CONFIG_HOST}/bot_banners.json`).pipe(
        map(toRecordOrEmpty),
        map((file) => toRecordList(file[locale] ?? file.en).flatMap(toBanner)),
        catchError(() => of([])),
      ),
    staleTime: 10 * minute,
  };
};
