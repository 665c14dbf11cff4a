import type { LucideProps } from 'lucide-react-native';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useRightToLeft } from '@/base/texts/useRightToLeft';

/** Points on, in the direction in which the language is read. */
export const ForwardArrow = (props: LucideProps) => {
  const Arrow = useRightToLeft() ? ChevronLeft : ChevronRight;
  return <Arrow {...props} />;
};

/** Points to where the user came from. */
export const BackArrow = (props: LucideProps) => {
  const Arrow = useRightToLeft() ? ChevronRight : ChevronLeft;
  return <Arrow {...props} />;
};
