import { needs } from './generated/needs';
import { type TextArea, loadTexts } from './loadTexts';

/** Loads the texts of all areas in the current language. */
export const loadAllTexts = () => loadTexts(...(Object.keys(needs) as TextArea[]));
