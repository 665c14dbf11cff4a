import { useStr } from '@/base/texts/translate';
import { commentAgoSecondDisplay } from '@/network/date/agoTexts';
import { DateFormatter } from '@/network/date/DateFormatter';

/** Says how old something is: "3 h ago", and its date from a week on. */
export const useAgoText = () => {
  const st = useStr();
  const format = DateFormatter.useDateFormatter();
  return (time: number) => commentAgoSecondDisplay(time, (id, values) => st(id, values, id), format);
};
