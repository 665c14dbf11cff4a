/*
 * Draws the white icon of a message type on a circle in the colour of that type.
 */
import { View } from 'react-native';
import type { MessageSettingType } from '@/community/messages/message';
import { MessageSettingTypeSource, MessageSettingTypeSourceColor } from './messageTypeStyles';

interface Props {
  /** Undefined for messages of all types. */
  group?: MessageSettingType;
  size: number;
  iconSize: number;
}

export const MessageTypeIcon = ({ group, size, iconSize }: Props) => {
  // Without a group, key 0 is looked up, here and for the colour below, so both maps need an entry
  // for it.
  const Icon = MessageSettingTypeSource[group ?? 0];
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: size / 2,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: MessageSettingTypeSourceColor[group ?? 0],
      }}
    >
      <Icon size={iconSize} color="#FFFFFF" />
    </View>
  );
};
