/** First bytes of files by type, in hexadecimal digits. */
const signatures = {
  '89504E47': 'image/png',
  FFD8FF: 'image/jpeg',
  '47494638': 'image/gif',
  '25504446': 'application/pdf',
  '504B0304': 'application/zip',
  '52617221': 'application/x-rar-compressed',
  '494433': 'audio/mpeg',
  '664C6143': 'audio/flac',
  '1A45DFA3': 'video/webm',
  '00000018': 'video/mp4',
  D0CF11E0: 'application/msword',
  // Rarely matches: most Word files start with 504B0304, as they are ZIP files, and are detected as such.
  '504B34': 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
};

/** Detects the type of a file by its content. */
export const detectFileTypeFromBuffer = (bytes: Uint8Array): string => {
  const start = Array.from(bytes.subarray(0, 8), (byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase();
  return (
    Object.entries(signatures).find(([signature]) => start.startsWith(signature))?.[1] ??
    'application/octet-stream'
  );
};
