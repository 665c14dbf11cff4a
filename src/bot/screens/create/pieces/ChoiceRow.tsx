import { LinkRow } from '@/component/list/LinkRow';

interface Props {
  title: string;
  /** As it is set; a dash where nothing is. */
  value?: string;
  onPress: () => void;
}

/** A choice of a form that is made in a sheet. */
export const ChoiceRow = ({ title, value, onPress }: Props) => (
  <LinkRow role="button" text={title} value={value || '--'} onPress={onPress} />
);
