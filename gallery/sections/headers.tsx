/*
 * Shows the navigation header with a short and an overlong title, and then its back and close
 * parts on their own.
 */
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import { View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { NavigationHeader } from '@/component/header/NavigationHeader';
import { NavigationBackView, NavigationRight } from '@/component/header/navigationParts';
import { NavigationRightClose } from '@/component/spare/layout';
import { Example, Examples } from '../GalleryPage';

export default function Headers() {
  // The icon is an element made here, so its colour has to be passed in from the theme.
  const { accent } = useTheme();
  // Both back views are forced by `isIOSType`, so they can be compared on one platform.
  return (
    <Examples>
      <Example name="NavigationHeader">
        <NavigationHeader title="Grid settings" />
        <NavigationHeader
          title="A title that is too long for the room it has"
          rightComponent={<NavigationRight label="More" icon={<Ellipsis size={22} color={accent} />} />}
        />
      </Example>
      <Example name="NavigationBackView, NavigationRightClose">
        <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
          <NavigationBackView isIOSType />
          <NavigationBackView isIOSType={false} />
          <NavigationRightClose />
        </View>
      </Example>
    </Examples>
  );
}
