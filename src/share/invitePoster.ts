import { $st } from '@/base/texts/translate';
import { inviteLink } from './links';
import type { PosterData } from './poster';

/** An invitation to the exchange, by whose code it is. */
export const invitePoster = (code: string) => {
  const link = inviteLink(code);
  return {
    title: $st('share_invite_title'),
    main: { label: $st('share_invite_code'), value: code, tone: 'plain' },
    rows: [],
    link,
    code,
    text: `${$st('share_invite_title')}\n${link}`,
  } satisfies PosterData;
};
