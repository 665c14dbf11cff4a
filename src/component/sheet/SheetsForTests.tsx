import { useSheets } from './appSheet';

/** Renders the content of all sheets without animations. Closed sheets stay, as their animation never ends. */
export const SheetsForTests = () => useSheets().map(({ id, content }) => <div key={id}>{content}</div>);
