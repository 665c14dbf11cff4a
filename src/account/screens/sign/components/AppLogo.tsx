import { View } from 'react-native';
import { DebugService } from '@/base/route/DebugService';
import { AppMark } from '@/share/views/AppMark';
import { TouchableNoFeedBack } from './TouchableNoFeedBack';

/** The app's logo. A long press opens the developer pages in builds that include them. */
export const AppLogo = () => (
  <TouchableNoFeedBack accessible={false} focusable={false} onLongPress={DebugService.toDebugPage}>
    <View style={{ width: 56, marginBottom: 24 }}>
      <AppMark size={56} />
    </View>
  </TouchableNoFeedBack>
);
