/**
 * The icons that Feather and Ionicons lack, with their code points: the whole tables of their sets weigh more in the
 * app than a feature does. They are in `@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps`.
 */
export const fewGlyphs = {
  Entypo: {
    eye: 0xf196,
    'eye-with-line': 0xf197,
  },
  FontAwesome: {
    'sort-amount-desc': 0xf161,
    telegram: 0xf2c6,
  },
  MaterialCommunityIcons: {
    'account-check': 0xf0008,
    'account-circle': 0xf0009,
    'arrow-collapse': 0xf0615,
    'bookmark-multiple-outline': 0xf0e16,
    'calendar-clock': 0xf00f0,
    'checkbox-marked': 0xf0132,
    'circle-edit-outline': 0xf08d5,
    'format-list-bulleted-square': 0xf0dd0,
    'link-variant-off': 0xf033a,
    pin: 0xf0403,
    'pin-off-outline': 0xf0930,
    'pin-outline': 0xf0931,
    qrcode: 0xf0432,
    'qrcode-scan': 0xf0433,
    record: 0xf044a,
    'send-circle': 0xf0df8,
    'share-outline': 0xf0932,
    'television-play': 0xf0ecf,
    'thumb-up': 0xf0513,
    'thumb-up-outline': 0xf0514,
  },
  MaterialIcons: {
    'add-box': 0xe146,
    keyboard: 0xe312,
    'motion-photos-on': 0xe9c1,
    'multitrack-audio': 0xe1b8,
    'touch-app': 0xe913,
  },
};
