import { useState } from 'react';
import { View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { showErrorToast, toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { getSessionNumber } from '@/network/user/userChange';
import { TwitterService } from '@/onchain/service/TwitterService';
import { readPermission, TwitterConfig, TwitterUtils } from '@/onchain/trader/socialPermission';
import { openExternalPage } from './openExternalPage';

/** Asks the user, on the external network's page, for access to the followed accounts. */
const askForPermission = async (callback: string) => {
  const session = getSessionNumber();
  // `staleTime: 0`: each attempt needs a new token.
  const { url, oauth_token } = await queries.fetch({ ...TwitterService.getTwitterAuth(), staleTime: 0 });
  const address = await openExternalPage(url, callback);
  // The user has closed the page, or another user has signed in.
  if (!address || session !== getSessionNumber()) return;
  const permission = readPermission(address, callback, oauth_token);
  if (permission) TwitterUtils.setTwitterOauthInfoCache(permission);
  else toast($st('onchain_friends_refused'));
};

/** Shown until the user has granted access to the followed accounts. */
export const ConnectFriends = () => {
  const st = useStr();
  const [isAsking, setAsking] = useState(false);
  const { callback } = TwitterConfig;
  const ask = async () => {
    // The callback is always set here, as the page otherwise hides this view.
    if (!callback || isAsking) return;
    setAsking(true);
    await askForPermission(callback).catch(showErrorToast);
    setAsking(false);
  };
  return (
    <View style={{ paddingTop: 64, paddingHorizontal: 16 }}>
      <EmptyComponent
        drawing="person"
        text={st('onchain_friends_text')}
        buttonText={st('onchain_friends_connect')}
        onPress={() => void ask()}
      />
    </View>
  );
};
