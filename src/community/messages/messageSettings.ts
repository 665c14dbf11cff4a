import { map } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { reportOutcome } from '@/change/reportOutcome';
import { requireList, toBoolean } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isMessageType, type MessageSettingType } from './message';

export interface MessageSetting {
  type: MessageSettingType;
  isOn: boolean;
  /** The user can't turn off this type. */
  isFixed: boolean;
}

const url = () => `${getHostConfig().kolTApi}/notification_setting`;

const querySettings = () =>
  Network.get({ url: url(), authType: AuthType.Access }).pipe(
    map((response) =>
      requireList(response, 'list').flatMap(({ message_type: type, is_on, is_fixed }): MessageSetting[] =>
        isMessageType(type) ? [{ type, isOn: toBoolean(is_on), isFixed: toBoolean(is_fixed) }] : [],
      ),
    ),
  );

export const messageSettings: ServerQuery<MessageSetting[]> = {
  key: ['messageSettings'],
  queryFn: querySettings,
};

/** Lock key of a setting. */
export const settingLockKey = (type: MessageSettingType) => `messages/setting/${type}`;

/** Turns messages of a type on or off. `isOn` is the displayed state, which is inverted. */
export const toggleSetting = ({ type, isOn }: MessageSetting) =>
  change({
    lockKey: settingLockKey(type),
    kind: 'community.notify',
    choice: { message_type: type, is_on: !isOn },
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    steps: async (choice, { send }) => {
      await send<unknown>(
        () => Network.post({ url: url(), data: choice, authType: AuthType.Access }),
        // After a lost response: the setting, if the server has changed it.
        () =>
          querySettings().pipe(
            map((list) => list.find((setting) => setting.type === type && setting.isOn === choice.is_on)),
          ),
      );
      // Unlock the switch only after the page shows the new setting.
      await queries.refresh(messageSettings.key);
    },
    onOutcome: (outcome) => {
      if (outcome.status === 'unknown') void queries.refresh(messageSettings.key);
      // Without a success message, as the switch shows the new setting.
      reportOutcome()(outcome);
    },
  });
