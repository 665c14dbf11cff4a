import { $st } from '@/base/texts/translate';
import type { Done } from '@/component/banner/showSuccessBanner';
import { alertWith, tell } from './ask';
import { inDialog } from './places';

interface Told extends Pick<Done, 'next'> {
  title?: string;
  content: string;
}

/** Says what nobody may miss: it stays until it is read. A newer one about the same takes its place. */
export const showPersistentNotice = (told: string | Told, about: string) => {
  const { next, ...frame }: Partial<Told> = typeof told === 'string' ? { content: told } : told;
  const ways = next ? [{ name: next.text, answer: next.open }] : [];
  return tell(inDialog, alertWith(frame, [{ name: $st('button_ok'), answer: () => {} }, ...ways]), {
    kind: about,
  });
};
