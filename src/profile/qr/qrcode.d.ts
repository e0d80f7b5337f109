declare module 'qrcode/lib/core/qrcode' {
  type Options = { errorCorrectionLevel: 'L' | 'M' | 'Q' | 'H' };
  /** One byte for each module, row after row: 1 is dark. */
  export function create(text: string, options: Options): { modules: { size: number; data: Uint8Array } };
}
