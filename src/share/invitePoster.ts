import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { inviteLink } from './links';
import type { PosterData } from './poster';

/** An invitation to the exchange, by whose code it is. `gift` is the fraction of their fees that friends get back by that. */
export const invitePoster = (code: string, gift = 0) => {
  const link = inviteLink(code);
  return {
    title: $st('share_invite_title'),
    main:
      gift > 0
        ? {
            label: $st('share_invite_gift'),
            value: $num(gift, { style: 'percent', precision: 1 }),
            tone: 'rise',
          }
        : { label: $st('share_invite_code'), value: code, tone: 'plain' },
    rows: [],
    link,
    code,
    text: `${$st('share_invite_title')}\n${link}`,
  } satisfies PosterData;
};
