import { useState } from 'react';
import { View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { showErrorToast, toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { getSessionNumber } from '@/network/user/userChange';
import { TwitterService } from '@/onchain/requests';
import { readPermission, TwitterConfig, TwitterUtils } from '@/onchain/trader/socialPermission';
import { askOutside } from './askOutside';

/** Has the user say on the network's own page whether the wallet may see whom they follow there. */
const askForPermission = async (callback: string) => {
  const turn = getSessionNumber();
  const { url, oauth_token } = await queries.fetch({ ...TwitterService.getTwitterAuth(), freshFor: 0 });
  const address = await askOutside(url, callback);
  // Meanwhile somebody else may have signed in.
  if (!address || turn !== getSessionNumber()) return;
  const permission = readPermission(address, callback, oauth_token);
  if (permission) TwitterUtils.setTwitterOauthInfoCache(permission);
  else toast($st('onchain_friends_refused'));
};

/** Stands where those will be whom the user follows elsewhere. */
export const FriendsToFind = () => {
  const st = useStr();
  const [isAsking, setAsking] = useState(false);
  const { callback } = TwitterConfig;
  const ask = async () => {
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
