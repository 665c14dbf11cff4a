import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { inviteLink } from './links';
import type { PosterData } from './poster';

/** Poster with the user's invitation code. `gift`: fee rebate of invited friends, as a fraction. */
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
