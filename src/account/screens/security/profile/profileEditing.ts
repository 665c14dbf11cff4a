/** All that other pages need to show and change how others see a user. */
export { AvatarNickNameView } from './AvatarNickNameView';
export { commonPickImage, parsePickImageError } from '@/component/picture/commonPickImage';
/** @public */
export { useAvatarNickNameSheet } from './useAvatarNickNameSheet';
export { useChangeNickName } from './useChangeNickName';
