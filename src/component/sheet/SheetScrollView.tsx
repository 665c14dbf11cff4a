import { createContext, type ReactNode, useContext } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

type Draw = (props: ScrollViewProps & { children: ReactNode }) => ReactNode;

/** A sheet that can be dragged brings what gets along with that: pages need not load its machinery. */
export const SheetScroll = createContext<Draw>((props) => <ScrollView {...props} />);

/** Scrolls the content of a sheet. */
export const SheetScrollView = ({ children, ...props }: ScrollViewProps) =>
  useContext(SheetScroll)({ ...props, children });
