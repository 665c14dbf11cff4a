import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';

/** What an expert has written. */
export const Ideas = ({ id: _id }: { id: string }) => (
  <EmptyComponent text={useStr()('kol_tips_no_ideas')} style={{ paddingVertical: 32 }} />
);
