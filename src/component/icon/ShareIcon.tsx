import Share2 from 'lucide-react-native/icons/share-2';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';

interface Props {
  size?: number;
  color?: string;
  imageStyle?: StyleProp<ViewStyle>;
}

/** Icon of all share buttons. The default colour is for use on the brand colour. */
export const ShareIcon = ({ size = 20, color, imageStyle }: Props) => {
  const { isLight } = useTheme();
  return (
    <View style={imageStyle}>
      <Share2 size={size} color={color ?? (isLight ? '#FFFFFF' : '#000000')} />
    </View>
  );
};
