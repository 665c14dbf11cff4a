import Share2 from 'lucide-react-native/icons/share-2';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from './TouchableOpacity';

/** Passes on what a page shows, from the end of its header. */
export const ShareButton = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const { accent } = useTheme();
  return (
    <TouchableOpacity
      role="button"
      aria-label={st('common_share')}
      onPress={onPress}
      style={{ width: 48, height: 48, alignItems: 'center', justifyContent: 'center' }}
    >
      <Share2 size={20} color={accent} />
    </TouchableOpacity>
  );
};
