import { map } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import {
  type Data,
  defineRecord,
  nested,
  text,
  time,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

const textIn = (texts: Data, locale: string) => toOptionalText(texts[locale]) ?? toOptionalText(texts.en);

/** Texts about the move of users in the United States to another edition, and where to download it. */
export const useMoveUSConfigure = (enabled = true) => {
  const locale = useLocale();
  const { data: file } = useQuery({
    key: ['wallet', 'move', 'file'],
    queryFn: () =>
      Network.getCDN(`${hosts().CONFIG_HOST}/move_us_config.json`, { 'Cache-Control': 'max-age=0' }).pipe(
        map(
          defineRecord({
            downloadUrl: text(),
            /** Until then, users should prepare for the move. */
            endTime: time(),
            title: nested(toRecordOrEmpty),
            content: nested(toRecordOrEmpty),
          }),
        ),
      ),
    enabled,
  });
  return file && { ...file, title: textIn(file.title, locale), content: textIn(file.content, locale) };
};
