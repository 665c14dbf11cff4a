import { useStr } from '@/base/texts/translate';
import { LinkRow } from '@/component/row/LinkRow';

interface Props {
  title: string;
  /** Formatted value; empty if not set. */
  value?: string;
  disabled?: boolean;
  onPress: () => void;
}

/** Row that opens a sheet to select a value. */
export const ChoiceRow = ({ title, value, ...press }: Props) => {
  const st = useStr();
  return <LinkRow role="button" text={title} value={value || st('not_set')} {...press} />;
};
