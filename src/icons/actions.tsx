// What one can do with a page, a row or a form.
import { Fragment } from 'react';
import { Path } from 'react-native-svg';
import { scaleSize } from '@/kit/units';
import { layeredIcon, lineIcon, solidIcon } from './drawing/marks';
import { box, circle, plus, ring } from './drawing/shapes';
import { icon } from './icon';

const DARK = '#333';
export const AddIconheader = solidIcon('addIconheader', 20, 20, DARK, plus(10, 10, 16, 1.2));
const batch = (name: string, w: number, h: number, k: number, color: string) =>
  layeredIcon(
    name,
    w,
    h,
    [[plus(w - 7 * k, h - 7 * k, 7.5 * k, 1.06 * k), color]],
    [
      { d: box(w - 13.4 * k, h - 13.4 * k, 12.84 * k, 12.84 * k, 1.1 * k), color, width: 1.06 * k },
      {
        d: `M${0.6 * k} ${11 * k}V${1.7 * k}a${1.1 * k} ${1.1 * k} 0 0 1 ${1.1 * k}-${1.1 * k}H${12.5 * k}`,
        color,
        width: 1.06 * k,
      },
    ],
  );
export const EditBatchIcon = batch('editBatchIcon', 18.176, 17.157, 1, '#fff');
export const BlackBatchCreateIcon = batch('blackBatchCreateIcon', 14, 13, 0.77, DARK);
const sheetWithCross = (name: string, color: string) =>
  lineIcon(
    name,
    17.394,
    19.055,
    color,
    'M9.300 18.400H2.100a1.500 1.500 0 0 1-1.500-1.500V2.100a1.500 1.500 0 0 1 1.500-1.500H13.900a1.500 1.500 0 0 1 1.500 1.500V10M4 5.500h8M4 9.200h5.700M9.870 15a3.460 3.460 0 1 0 6.920 0a3.460 3.460 0 1 0-6.920 0M12.100 13.770l2.470 2.470M14.570 13.770l-2.470 2.470',
    1.1,
  );
export const DeleteIcons2X = sheetWithCross('deleteIcons2X', '#fff');
export const DeleteDisabledIcons2X = sheetWithCross('deleteDisabledIcons2X', '#ccc');
export const DeleteChockIcons = sheetWithCross('deleteChockIcons', '#fff');
export const CancellationIcon = lineIcon(
  'cancellationIcon',
  19.038,
  18.391,
  '#fff',
  'M4 5.500a4.460 4.460 0 1 0 8.920 0a4.460 4.460 0 1 0-8.920 0M.600 17.600c0-4 3.500-6.600 7.900-6.600c1.300 0 2.500.200 3.500.600M11.630 14.400a3.430 3.430 0 1 0 6.860 0a3.430 3.430 0 1 0-6.860 0M13.830 13.200l2.450 2.450M16.280 13.200l-2.450 2.450',
  1.06,
);
/** Takes its colour from the caller; without one the root's fill holds. */
export const EditDownloadIcons = icon('editDownloadIcons', 20, 18, (_, { color }) => (
  <Fragment>
    {[
      box(9.2, 0, 1.6, 12.4, 0.8),
      'M9.500 12.900 5.100 8.500a.700.700 0 0 1 1-1L10.500 11.900a.700.700 0 0 1-1 1Z',
      'M10.500 12.900 14.900 8.500a.700.700 0 0 0-1-1L9.500 11.900a.700.700 0 0 0 1 1Z',
      'M0 11.700a.700.700 0 0 1 1.400 0V14.700a1.900 1.900 0 0 0 1.900 1.900H16.700a1.900 1.900 0 0 0 1.900-1.900V11.700a.700.700 0 0 1 1.400 0V14.700A3.300 3.300 0 0 1 16.700 18H3.300A3.300 3.300 0 0 1 0 14.700Z',
    ].map((d) => (
      <Path key={d} d={d} fill={color} />
    ))}
  </Fragment>
));
export const DownloadIconRight = lineIcon(
  'downloadIconRight',
  20,
  20,
  DARK,
  'M10 3.100V13.200M6 9.200l4 4l4-4M2.850 12.200V17.100H17.150V12.200',
);
export const ShareIcons = lineIcon(
  'shareIcons',
  20,
  20,
  DARK,
  'M9.500 2.700A7.700 7.700 0 1 0 17.400 10.500M8.500 11.500C9 7 12 4.300 17 3.800M13.600 1.900 17.200 3.800 15.200 7.300',
);
const funnel =
  'M4.400 2.600H15.600V4.200a2 2 0 0 1-.600 1.400L11.800 9.300V15.900L8.200 17.900V9.300L5 5.600a2 2 0 0 1-.600-1.400Z';
export const FilterIcon = lineIcon('filterIcon', 20, 20, DARK, funnel);
export const EditFilterIcon = icon('editFilterIcon', 18.207, 18.245, (_, { color }) => (
  <Path
    d="M.600.600H17.600V3a2.400 2.400 0 0 1-.700 1.700L11.600 10.300V15.600L6.600 17.600V10.300L1.300 4.700A2.400 2.400 0 0 1 .600 3Z"
    fill="none"
    stroke={color || '#fff'}
    strokeWidth={1.2}
    strokeLinejoin="round"
  />
));
export const SearchIcon = lineIcon(
  'searchIcon',
  18.385,
  18.385,
  DARK,
  'M3.193 9.193a6 6 0 1 0 12 0a6 6 0 1 0-12 0M13.436 13.436l2.121 2.121',
  1,
);
export const BranchIcon = lineIcon(
  'branchIcon',
  20,
  20,
  DARK,
  'M4.500 2.800H15.500L17.650 8.600H2.350ZM3.400 8.600V16.800H16.600V8.600M8 16.800V11.500',
);
export const DeleteIcon = lineIcon(
  'deleteIcon',
  13.538,
  15.043,
  '#999',
  'M.750 3H12.788M4.500.750H9M2.200 3V12.200a2.100 2.100 0 0 0 2.100 2.100H9.200a2.100 2.100 0 0 0 2.100-2.100V3M5.200 6V11M8.300 6V11',
  1.3,
);
export const DeleteIconMarket = lineIcon(
  'deleteIconMarket',
  10,
  10,
  DARK,
  'M1.180 1.180 8.820 8.820M8.820 1.180 1.180 8.820',
);
export const CrossIcon = lineIcon(
  'crossIcon',
  13,
  13,
  '#999',
  'M1.670 1.670 11.330 11.330M11.330 1.670 1.670 11.330',
  2.36,
);
const copy = (name: string) =>
  lineIcon(name, 11.08, 11.08, '#999', `${box(3.6, 0.44, 7, 7, 1)}M.440 4.200V9.600a1 1 0 0 0 1 1H7`, 0.875);
export const CopyClipboardIcon = copy('copyClipboardIcon');
export const CopyIcon = copy('copyIcon');
export const DuplicateIcon = lineIcon(
  'duplicateIcon',
  19,
  18,
  DARK,
  `${box(1.6, 4.6, 12, 12, 2)}M5.600 1.300H15.500a1.900 1.900 0 0 1 1.900 1.900V12.800`,
);
const pen = (name: string, color: string, thick: number) =>
  lineIcon(
    name,
    name === 'editProductIcon' ? 13.705 : 14,
    name === 'editProductIcon' ? 14.037 : 14,
    color,
    'M7.500 1.700H1.900A1.260 1.260 0 0 0 .640 2.960V12.100a1.260 1.260 0 0 0 1.260 1.260H11a1.260 1.260 0 0 0 1.260-1.260V6.500M6.100 7.900 12.900 1.100',
    thick,
  );
export const EditCommonIcons = pen('editCommonIcons', '#35f', 1.25);
export const EditProductIcon = pen('editProductIcon', DARK, 1.15);
export const ReloadIcon = lineIcon(
  'reloadIcon',
  14,
  14,
  DARK,
  'M11.300 5A4.700 4.700 0 1 0 11.700 7M11.600 2.300V5.200H8.700',
  0.94,
);
export const PutAway = lineIcon('putAway', 14, 14, DARK, 'M4 6l3 2l3-2', 1);
/** Its frame follows the layout, its drawing does not. */
export const ExchangeIcon = icon(
  'exchangeIcon',
  31.618,
  31.618,
  () => (
    <Path
      d="M1.085 15.809a14.724 14.724 0 1 0 29.448 0a14.724 14.724 0 1 0-29.448 0M8 13.200H23.600L19.600 9.200M23.600 18.400H8L12 22.400"
      fill="none"
      stroke="#35f"
      strokeWidth={2.1}
      strokeLinecap="round"
    />
  ),
  scaleSize,
);
const ringedPlus = (name: string) =>
  solidIcon(name, 14.744, 14.744, undefined, ring(7, 7, 6.9, 1.27) + plus(7, 7, 8.67, 1.3));
export const AddCategoryIcon = ringedPlus('addCategoryIcon');
export const AddVariantIcon = ringedPlus('addVariantIcon');
export const CategoryManageIcon = solidIcon(
  'categoryManageIcon',
  14,
  14,
  undefined,
  'M7 .300 14 4 7 7.700 0 4ZM7 1.600 2.500 4 7 6.400 11.500 4ZM0 7 1.200 6.400 7 9.500 12.800 6.400 14 7 7 10.700ZM0 10 1.200 9.400 7 12.500 12.800 9.400 14 10 7 13.700Z',
);
export const CreateProductIcon = solidIcon(
  'createProductIcon',
  13.766,
  14,
  undefined,
  `M2.300 3.800H11.500L13.700 14H.100ZM3.200 4.900 1.500 12.900H12.300L10.600 4.900ZM3.300 4.900V3.600a3.600 3.600 0 0 1 7.200 0V4.900H9.400V3.600a2.500 2.500 0 0 0-5 0V4.900Z${box(3.5, 10, 6.8, 0.9, 0.45)}`,
);
const picture = (name: string) =>
  layeredIcon(
    name,
    20.195,
    20.195,
    [
      ['M2.800 14.500 7.200 8.200 10 12 12.300 9.300 15.300 13.200V14.500Z', '#bbb'],
      [circle(13, 5.8, 1.45), '#bbb'],
      [plus(15.845, 15.845, 8.7, 1.84), '#bbb'],
    ],
    [
      {
        d: 'M10.500 17.600H1.700A1.150 1.150 0 0 1 .600 16.450V1.700A1.150 1.150 0 0 1 1.700.600H16.500A1.150 1.150 0 0 1 17.600 1.700V10.500',
        color: '#bbb',
        width: 1.15,
      },
    ],
  );
export const UploadImageIcon = picture('uploadImageIcon');
export const UploadCategoryIcon = picture('uploadCategoryIcon');
const hexagon = 'M4 .600H10L13.400 6.500 10 12.400H4L.600 6.500Z';
export const StationTypeSettingIcon = lineIcon(
  'stationTypeSetting',
  13,
  14,
  '#333333',
  'M6.500 11.600C4.200 8.900 3.200 7 3.200 4.700a3.300 3.300 0 1 1 6.600 0C9.800 7 8.800 8.900 6.500 11.600ZM5.200 4.700a1.300 1.300 0 1 0 2.600 0a1.300 1.300 0 1 0-2.600 0M3 10.200C1.300 10.500.300 11.100.300 11.800c0 1 2.800 1.800 6.200 1.800s6.200-.800 6.200-1.800c0-.700-1-1.300-2.700-1.600',
  0.6,
);
export const StationAreaSettingIcon = lineIcon(
  'stationAreaSetting',
  14,
  13,
  '#333333',
  hexagon + circle(7, 6.5, 2.25),
  0.9,
);
export const CreateStationIcon = lineIcon(
  'createStationIcon',
  16,
  14.5,
  DARK,
  'M1 4.200a7 3.400 0 1 0 14 0a7 3.400 0 1 0-14 0M1 4.200V6C1 7.800 4 9.200 8 9.200S15 7.800 15 6V4.200M2.300 7.600V14M13.700 7.600V14M5.700 9V12.800M10.300 9V12.800',
  0.9,
);
export const SettingQueueIcons = lineIcon(
  'settingQueueIcons',
  20,
  20,
  DARK,
  `M6.400 2H13.600a1.500 1.500 0 0 1 1.300.700L18.900 9.300a1.500 1.500 0 0 1 0 1.400L14.900 17.300a1.500 1.500 0 0 1-1.300.700H6.400a1.500 1.500 0 0 1-1.300-.700L1.100 10.700a1.500 1.500 0 0 1 0-1.400L5.100 2.700A1.500 1.500 0 0 1 6.400 2Z${circle(10, 10, 2.8)}`,
);
