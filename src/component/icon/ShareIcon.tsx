import Share2 from 'lucide-react-native/icons/share-2';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

/** Leads to sharing an order. */
export const ShareIcon = ({ imageStyle }: { imageStyle?: StyleProp<ViewStyle> }) => {
  const { isLight } = useTheme();
  return (
    <View style={imageStyle}>
      <Share2 size={20} color={isLight ? '#FFFFFF' : '#000000'} />
    </View>
  );
};
