/*
 * Places the shared search field below the status bar and fills in a default hint, while the text
 * and its changes pass straight through, so the parent stays the owner of the search text.
 */
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { SearchField } from '@/component/form/SearchField';

interface Props {
  text: string;
  onTextChange: (text: string) => void;
  onCancel: () => void;
  placeholder?: string;
}

/** Header of search pages with the input field. */
export const SearchHeader = ({ text, onTextChange, onCancel, placeholder }: Props) => {
  const st = useStr();
  const { top } = useSafeAreaInsets();
  return (
    <SearchField
      hint={placeholder ?? st('search_placeholder')}
      text={text}
      onChange={onTextChange}
      onCancel={onCancel}
      style={{ height: 56, marginTop: top }}
    />
  );
};
