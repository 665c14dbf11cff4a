/*
 * Chooses a left or right chevron by the layout direction, so that callers ask for a meaning and
 * not for a side.
 */
import type { LucideProps } from 'lucide-react-native';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useRightToLeft } from '@/base/texts/useRightToLeft';

/** An arrow in reading direction. */
export const ForwardArrow = (props: LucideProps) => {
  const Arrow = useRightToLeft() ? ChevronLeft : ChevronRight;
  return <Arrow {...props} />;
};

/** An arrow against the reading direction. */
export const BackArrow = (props: LucideProps) => {
  // Mirrors `ForwardArrow`: it points right in right-to-left layouts.
  const Arrow = useRightToLeft() ? ChevronRight : ChevronLeft;
  return <Arrow {...props} />;
};
