import { commentAgoSecondDisplay } from '@/base/texts/agoTexts';
import { useStr } from '@/base/texts/translate';
import { DateFormatter } from '@/network/date/DateFormatter';

/** Formats the age of something: "3 h ago", or the date after a week. */
export const useAgeText = () => {
  const st = useStr();
  const format = DateFormatter.useDateFormatter();
  // These ids are only known at run time, so `st` requires a default text.
  return (time: number) => commentAgoSecondDisplay(time, (id, values) => st(id, values, id), format);
};
