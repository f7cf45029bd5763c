// The shop's clock, wherever this machine stands: all dates that the server writes are made by it.
process.env.TZ = 'Asia/Shanghai';
