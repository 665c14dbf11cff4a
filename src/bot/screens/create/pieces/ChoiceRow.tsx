import { useStr } from '@/base/texts/translate';
import { LinkRow } from '@/component/row/LinkRow';

interface Props {
  title: string;
  /** As it is set; empty where nothing is. */
  value?: string;
  disabled?: boolean;
  onPress: () => void;
}

/** A choice of a form that is made in a sheet. */
export const ChoiceRow = ({ title, value, ...press }: Props) => {
  const st = useStr();
  return <LinkRow role="button" text={title} value={value || st('not_set')} {...press} />;
};
