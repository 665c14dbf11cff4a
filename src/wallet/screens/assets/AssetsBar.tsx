/*
 * Draws the dark band at the top of the page: a back button, and next to it a shortcut to the
 * profile page with avatar, nickname and UID. The shortcut depends on the account having a user
 * ID, while the back button doesn't. The component keeps no state of its own and follows the
 * account hook.
 */
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfo } from '@/account/state/accountHooks';
import { displayNickname } from '@/account/state/displayAccount';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { BackArrow } from '@/component/icon/arrows';
import { RoundImageView } from '@/component/picture/RoundImageView';

/** Header of the assets page, with the user's profile. */
export const AssetsBar = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The inset pads the outer band, not the inner row, so the dark background also fills the area
  // of the status bar. With an inset of 47, the band is at least 47 + 52 = 99 high.
  const { top } = useSafeAreaInsets();
  const account = useAccountInfo();
  return (
    <View style={[style.band, { paddingTop: top }]}>
      <View style={style.bar}>
        <TouchableOpacity aria-label={st('common_back')} onPress={goBack} style={style.back}>
          <BackArrow size={24} color="#FFFFFF" />
        </TouchableOpacity>
        {account.userId && (
          <TouchableOpacity onPress={() => navigate('UserCenterPage')} style={style.user}>
            <RoundImageView size={28} source={account.avatar} />
            <View style={style.names}>
              <Text numberOfLines={1} style={style.nickname}>
                {displayNickname(account)}
              </Text>
              <Text style={style.uid}>UID {account.uid ?? '--'}</Text>
            </View>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

/**
 * The colors are fixed instead of coming from the theme, because the white and grey texts must
 * stay readable on a band that is dark in light themes too.
 */
const styles = createStyles(() => ({
  band: { backgroundColor: '#222222' },
  bar: { minHeight: 52, flexDirection: 'row', alignItems: 'center', paddingEnd: 16 },
  back: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  user: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  names: { flex: 1, alignItems: 'flex-start' },
  nickname: { ...font.large, fontWeight: '600', color: '#FFFFFF' },
  uid: { ...font.tag, color: '#AEB2BD', fontVariant: ['tabular-nums'] },
}));
